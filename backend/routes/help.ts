/*
 * Serves the policy pages, the list of tutorials for a locale, and a page and a still picture for
 * each tutorial. The list asks for a sign-in and links to the watch page here by the id of the
 * tutorial. Page and picture find it again through findTutorial, so an unknown id is a 404 in
 * both. All pages are built by the same template.
 */
import { html } from 'hono/html';
import { HTTPException } from 'hono/http-exception';
import sharp from 'sharp';

import { type Routes } from '#backend';
import { tutorials } from '#data/tutorials';
import { signedIn } from '#identity';
import { reply } from '#reply';

/**
 * What pageOf puts into its template. The language goes into the lang attribute, and the text
 * becomes a single paragraph.
 */
interface Page {
  language: string;
  title: string;
  text: string;
}

/** What the public web site says. */
const policies: Record<string, Page> = {
  '/privacy-policy': {
    language: 'en',
    title: 'Privacy Policy',
    text: 'This page stands for the privacy policy while Tavelo is being developed. The sample data name nobody who exists.',
  },
  '/terms': {
    language: 'en',
    title: 'Terms & Conditions',
    text: 'This page stands for the terms and conditions while Tavelo is being developed.',
  },
  '/id/kebijakan-privasi/': {
    language: 'id',
    title: 'Kebijakan Privasi',
    text: 'Halaman ini mewakili kebijakan privasi selama Tavelo dikembangkan. Data contoh tidak menyebut orang yang nyata.',
  },
  '/id/syarat-dan-ketentuan/': {
    language: 'id',
    title: 'Syarat dan Ketentuan',
    text: 'Halaman ini mewakili syarat dan ketentuan selama Tavelo dikembangkan.',
  },
};

/**
 * The html tag escapes the values put in, so a title or text with angle brackets shows as written
 * and adds no markup.
 */
const pageOf = ({ language, title, text }: Page) =>
  html`<!doctype html>
    <html lang="${language}">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <body style="max-width: 40em; margin: 24px auto; padding: 0 16px; font: 16px/1.6 system-ui, sans-serif">
        <h1>${title}</h1>
        <p>${text}</p>
      </body>
    </html>`;

/**
 * The tutorials of all locales in one row. The position sets the colour of the still by (index *
 * 67 + 170) % 360: hue 170 for the first, 237 for the second, 11 for the fourth. Changing the
 * order changes the colours.
 */
const allTutorials = Object.values(tutorials).flatMap((list) => list ?? []);

/**
 * If two locales share an id, the first one in the row is found.
 */
function findTutorial(id: string) {
  const tutorial = allTutorials.find((each) => each.id === id);
  if (!tutorial) throw new HTTPException(404, { message: 'No such video' });
  return tutorial;
}

/** A triangle on a colour of its own. */
const drawStill = (id: string) => `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="360">
  <rect width="480" height="360" fill="hsl(${(allTutorials.indexOf(findTutorial(id)) * 67 + 170) % 360} 35% 45%)" />
  <circle cx="240" cy="180" r="70" fill="white" fill-opacity="0.9" />
  <path d="M218 140l64 40-64 40z" fill="#383838" />
</svg>`;

/** Tutorials, and what else is found on the web rather than in the app. */
export const helpRoutes: Routes = (app) => {
  app.get('/v1.0/miscellaneous/video-tutorial/app/:locale', signedIn, (c) => {
    // A locale without tutorials gets an empty list, not a 404.
    const list = tutorials[c.req.param('locale')] ?? [];
    const { address } = c.var.backend;
    return reply(
      c,
      list.map(({ id, title }) => ({ videoURL: `${address}/watch/${id}`, title })),
    );
  });

  // Each key of policies is registered as a path of its own, so a new entry there needs no further
  // code.
  for (const [path, page] of Object.entries(policies)) app.get(path, (c) => c.html(pageOf(page)));

  app.get('/watch/:id', (c) => {
    const { title } = findTutorial(c.req.param('id'));
    return c.html(pageOf({ language: 'en', title, text: 'The sample data have no videos: this one would play here.' }));
  });

  app.get('/vi/:id/0.jpg', async (c) => {
    // drawStill throws the 404 for an unknown id before sharp starts on the picture.
    const picture = await sharp(Buffer.from(drawStill(c.req.param('id'))))
      .jpeg()
      .toBuffer();
    return c.body(new Uint8Array(picture), 200, { 'Content-Type': 'image/jpeg' });
  });
};
