/*
 * Writes a submitted report as one HTML page, and the page that stands in for it when a link no
 * longer works. `writeReportPage` signs the addresses of the files, writes the questions with
 * their follow-ups, and gathers signatures and facts; `writePage` puts the frame and the styles
 * around the result. Parts are nested as results of `html`, which go in as markup, whereas plain
 * strings are escaped on the way in. Much of it is asynchronous because of the signing, so lists
 * of promises are awaited with `Promise.all`, which keeps their order.
 */
import { html } from 'hono/html';

import { AnswerText, isAnswerFlag } from '@/domain/answer-flag';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { dayjs } from '@/domain/dates';
import { type Question } from '@/domain/question';
import { getQuestionFlagColor } from '@/domain/question-flag';
import { getFinalScore, getTotalScore } from '@/domain/scores';

import { type Backend } from './backend';
import { type AuditReport } from './data/reports';
import { isOpen, readAnswer } from './read-answer';
import { signedAddress } from './stored-files';

/**
 * The keys are the flag codes, which also serve as class names in `style`. A new flag needs an
 * entry in both places.
 */
const flagNames = { 'green-flag': 'Green flag', 'yellow-flag': 'Yellow flag', 'red-flag': 'Red flag' };

/**
 * Puts words to the codes that `readAnswer` leaves. A bare "yellow-flag" becomes "Yellow flag",
 * whereas a label of the question's own, say "Worn", has already replaced the code and passes
 * through. An empty text becomes "No answer".
 */
function describeAnswer(question: Question): string {
  const text = readAnswer(question);
  if (text === AnswerText.NOT_APPLICABLE) return 'Not applicable';
  return isAnswerFlag(text) ? flagNames[text] : text || 'No answer';
}

/** A submitted report as a page to read and to print. What people typed is escaped by `html`. */
export async function writeReportPage(backend: Backend, report: AuditReport) {
  // The default for `signatures` covers a missing list. `selfieSignatures` is defaulted further
  // down with `??`, which covers null as well.
  const { siteName, questionnaireName, questions, signatures = [], selfieSignatures, isAdhoc } = report;
  // May be undefined. The page then lacks the address, but the name of the site comes from the
  // report itself.
  const site = backend.data.sites.get(report.site);
  // Shows an instant on the clock of the site: 03:30 UTC reads "04 Mar 2026, 10:30 AM" in Jakarta.
  // A time zone of null is turned into undefined, for which dayjs takes its default zone. A
  // missing time gives a dash.
  const timeAtSite = (time: string | undefined) =>
    time
      ? dayjs(time)
          .tz(site?.timezone ?? undefined)
          .format('DD MMM YYYY, hh:mm A')
      : '–';
  // The page and its files have the same origin.
  const addressOf = (path: string) => signedAddress(backend, report, '', path);

  // The picture is also a link to itself, as the styles limit its height. The title may hold typed
  // text, and `html` escapes quotes too, so it can't break out of the `alt` attribute.
  const picture = async (path: string, title: string) => {
    const address = await addressOf(path);
    return html`<figure>
      <a href="${address}"><img src="${address}" alt="${title}" /></a>
      <figcaption>${title}</figcaption>
    </figure>`;
  };
  // Shows the last part of the path, "clip.mp4" for "a/b/clip.mp4". Without a slash `lastIndexOf`
  // gives -1, and the whole path is shown.
  const link = async (path: string) =>
    html`<li><a href="${await addressOf(path)}">${path.slice(path.lastIndexOf('/') + 1)}</a></li>`;

  // Calls itself for follow-up questions and extends the number: question 2 has 2.1, and that one
  // 2.1.1. Follow-ups stand after the section of their question, not inside it, so the print rule
  // against breaks applies to one question at a time. The return type is spelled out because
  // TypeScript can't infer it for a function that refers to itself.
  const writeQuestion = async (question: Question, number: string): Promise<unknown> => {
    const { content, comment, remedy, photos = [], videos = [], documents = [] } = question;
    const flag = getQuestionFlagColor(question);
    const answer = describeAnswer(question);
    // The name of the flag is added only where the answer doesn't say it already. "Yes" with a
    // green flag gets a small "Green flag" beside it; an answer that reads "Green flag" doesn't.
    const flagName = flag && flagNames[flag] !== answer && flagNames[flag];
    const links = [...videos, ...documents];
    // `html` prints nothing for false, null and undefined, which makes `&&` usable for optional
    // parts. It does print a number, so the list of links tests `length > 0`; a bare `length`
    // would leave a "0" on the page. The comment of an open question is left out here, as it is
    // the answer above.
    return html`<section class="question">
        <h3>${number} ${content}</h3>
        <p class="answer ${flag}">${answer}${flagName && html` <small>${flagName}</small>`}</p>
        ${comment && !isOpen(question) && html`<p class="comment">${comment}</p>`}
        ${remedy && html`<p class="comment">Recommended: ${remedy}</p>`}
        <div class="pictures">
          ${await Promise.all(photos.map((path, index) => picture(path, `Photo ${index + 1}`)))}
        </div>
        ${
          links.length > 0 &&
          html`<ul>
            ${await Promise.all(links.map(link))}
          </ul>`
        }
      </section>
      ${await Promise.all(
        getConditionalQuestions(question).map((followUp, index) => writeQuestion(followUp, `${number}.${index + 1}`)),
      )}`;
  };
  // A heading appears where the category differs from that of the question before, so A, A, B, A
  // gives three headings. Before the first question there is none to compare with, and `?.` yields
  // undefined. Numbers run on across categories.
  const body = questions.map(async (question, index) => {
    const isFirst = question.category !== questions[index - 1]?.category;
    return html`${isFirst && question.category && html`<h2>${question.category}</h2>`}
    ${await writeQuestion(question, String(index + 1))}`;
  });

  // An entry without a path has no picture to show.
  const signed = signatures.filter(({ path }) => path);
  const selfies = (selfieSignatures ?? []).filter(({ path }) => path);
  // Promises, awaited in the page below. Empty names or positions are dropped before joining, so
  // no stray comma is left.
  const faces = [
    ...signed.map(({ path, name, position }) => picture(path, [name, position].filter(Boolean).join(', '))),
    ...selfies.map(({ path, title }) => picture(path, title)),
  ];
  // Where nothing can be scored the total is 0, and the fact is left out instead of reading "0 of
  // 0".
  const total = getTotalScore(questions);
  // In the order of the page. The filter drops facts without a value, but the dash of `timeAtSite`
  // passes it, so missing times stay visible. The day of the audit is a plain day and isn't moved
  // to the zone of the site, which could shift it to the day before.
  const facts = [
    ['Site', siteName],
    ['Address', site?.address],
    ['Auditor', backend.data.users.get(report.auditor)?.displayName],
    ['Type', isAdhoc ? 'Adhoc' : 'Scheduled'],
    ['Day of the audit', dayjs(report.datetimeScheduled).format('DD MMM YYYY')],
    ['Check-in', timeAtSite(report.datetimeIn)],
    ['Check-out', timeAtSite(report.datetimeOut)],
    ['Submitted', timeAtSite(report.datetimeSubmitted)],
    ['Score', total > 0 ? `${getFinalScore(questions)} of ${total}` : undefined],
  ].filter(([, fact]) => fact);

  return writePage(
    `${questionnaireName} at ${siteName}`,
    html`<h1>${questionnaireName}</h1>
      <dl>
        ${facts.map(
          ([name, fact]) =>
            html`<div>
              <dt>${name}</dt>
              <dd>${fact}</dd>
            </div>`,
        )}
      </dl>
      ${await Promise.all(body)}
      ${
        faces.length > 0 &&
        html`<h2>Signatures</h2>
          <div class="pictures">${await Promise.all(faces)}</div>`
      }`,
  );
}

/** People pass the address on, and read this when it is too late for it. */
export const writeVoidPage = () =>
  writePage(
    'This link has ended',
    html`<h1>This link has ended</h1>
      <p>A link to a report works for one day. Ask whoever sent it for a new one.</p>
      <p>If you have the app: pull the list of reports down, and open the report again.</p>`,
  );

/**
 * The title is a plain string and gets escaped. The body must come from `html`, or its tags would
 * show as text. The empty icon spares the browser a request for one.
 */
const writePage = (title: string, body: unknown) =>
  html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="data:," />
        <title>${title}</title>
        ${style}
      </head>
      <body>
        ${body}
      </body>
    </html>`;

/**
 * Made with `html` so that `writePage` inserts it as it is. `pre-line` keeps the line breaks that
 * people typed, and `break-inside` keeps questions and pictures whole in print.
 */
const style = html`<style>
  body {
    max-width: 44rem;
    margin: 0 auto;
    padding: 1.5rem 1rem 3rem;
    font:
      1rem/1.5 system-ui,
      sans-serif;
    color: #1f2933;
    overflow-wrap: anywhere;
  }
  h1 {
    font-size: 1.5rem;
    line-height: 1.25;
  }
  h2 {
    margin: 2rem 0 0.5rem;
    padding-bottom: 0.25rem;
    border-bottom: 2px solid #57aba7;
    font-size: 1.15rem;
    break-after: avoid;
  }
  h3 {
    margin: 0;
    font-size: 1rem;
  }
  dl {
    display: grid;
    grid-template-columns: repeat(auto-fill, minmax(13rem, 1fr));
    gap: 0.5rem 1rem;
  }
  dt {
    color: #5b6670;
    font-size: 0.85rem;
  }
  dd {
    margin: 0;
  }
  p {
    margin: 0.25rem 0;
    white-space: pre-line;
  }
  .question {
    padding: 0.75rem 0;
    border-bottom: 1px solid #dfe3e6;
    break-inside: avoid;
  }
  .answer {
    padding-left: 0.75rem;
    border-left: 4px solid #c3c9ce;
  }
  .answer small {
    color: #5b6670;
  }
  .green-flag {
    border-color: #4fc04f;
  }
  .yellow-flag {
    border-color: #f2c94c;
  }
  .red-flag {
    border-color: #ff002a;
  }
  .comment {
    color: #444b54;
  }
  .pictures {
    display: flex;
    flex-wrap: wrap;
    gap: 0.75rem;
  }
  figure {
    margin: 0.5rem 0 0;
    break-inside: avoid;
  }
  img {
    display: block;
    max-width: 100%;
    height: 11rem;
    object-fit: contain;
    border: 1px solid #dfe3e6;
  }
  figcaption {
    /* As wide as the picture, however long the text is. */
    width: 0;
    min-width: 100%;
    font-size: 0.85rem;
    color: #5b6670;
  }
  @media print {
    body {
      max-width: none;
      padding: 0;
    }
  }
</style>`;
