/*
 * Collects the pictures of an organisation and prepares them for display. `galleryOf` joins the
 * files of submitted reports, of issues and of the sample series into one list, the newest first.
 * That list can be narrowed by `filterGallery`, `searchGallery` or `selectFiles`, which keep its
 * order, then cut by `pageOf`, whose rows `writeFile` turns into what the app reads. The list is
 * built anew for each call; only the records of sample series are remembered. Whatever its source,
 * a record is made by the function from `recordMaker`, which drops foreign paths and files that
 * are no pictures.
 */
import { createHash } from 'node:crypto';

import { getConditionalQuestions } from '@/domain/conditional-questions';
import { dayjs } from '@/domain/dates';
import { groupBy } from '@/domain/lists';
import { type Question } from '@/domain/question';

import { type Backend } from './backend';
import { readSamplePath, samplePath, type SamplePictures, sampleSize } from './data/sample-pictures';
import { type User } from './data/users';
import { issueNumber, issuesOf } from './issues';
import { readAnswer } from './read-answer';
import { currentQuestionnaires } from './schedules';
import { isOwnPath, signedAddress } from './stored-files';

/** A photo or video of a submitted report or of an issue, with the names of what it belongs to. */
export interface GalleryFile {
  /**
   * Made from the path alone, so a file keeps its id from one call to the next.
   */
  id: string;
  attachmentPath: string;
  attachmentType: 'image' | 'video';
  fileSize: number;
  /** "2026-12-23 12:15", by the organisation's clock. */
  submittedDate: string;
  siteID: string;
  siteName: string;
  deptName: string;
  userName: string;
  qnrName: string;
  question: string;
  answer: string;
  /** The id of the issue that it comes from, or that its answer raised. */
  issueID: string;

  /** What follows only filters and groups. */
  isOfReport: boolean;
  issueNumber: string;
  category: string;
  userID: string;
  departmentID: string;
  /**
   * Reports name a questionnaire by another id, which `reportFiles` translates into this one.
   * Filters and titles go by this one.
   */
  questionnaireIndexID: string;
}

/**
 * "2026-12-23 12:15" gives "2026-12-23", the day by the organisation's clock.
 */
const dayOf = ({ submittedDate }: GalleryFile) => submittedDate.slice(0, 10);

/**
 * Goes down to any depth and puts each follow-up right behind its question, which later decides
 * the order of pictures with the same time.
 */
const withFollowUps = (questions: Question[]): Question[] =>
  questions.flatMap((question) => [question, ...withFollowUps(getConditionalQuestions(question))]);

/** What a file belongs to, as ids. */
interface Origin extends Pick<
  GalleryFile,
  'siteID' | 'userID' | 'questionnaireIndexID' | 'question' | 'answer' | 'category' | 'isOfReport'
> {
  /** ISO text. */
  submittedAt: string;
}

/** Makes records of an organisation's files. */
function recordMaker(backend: Backend, organizationID: string) {
  const { data } = backend;
  const timeZone = data.organizations.get(organizationID)?.schedule?.timezone;
  const departments = data.departments.all().filter((department) => department.organizationID === organizationID);
  const titles = currentQuestionnaires(backend, organizationID);
  // The files of one audit share their time, so each time is converted once and then looked up.
  const times = new Map<string, string>();
  const localTime = (time: string) => {
    const known = times.get(time) ?? dayjs(time).tz(timeZone).format('YYYY-MM-DD HH:mm');
    times.set(time, known);
    return known;
  };

  // Gives a list of one record or none, so that callers can flatten the results without asking
  // whether a file counts.
  return (path: string, { submittedAt, ...origin }: Origin): GalleryFile[] => {
    if (!isOwnPath({ organizationID }, path)) return [];
    // A sample picture is described by its path, which tells its type and size. Any other file
    // needs a stored record.
    const sample = readSamplePath(path);
    const file = data.storedFiles.get(path);
    // "video/mp4" gives "video"; a path with neither a sample nor a record gives undefined and is
    // dropped below.
    const type = sample ? (sample.isVideo ? 'video' : 'image') : file?.type.split('/')[0];
    // Documents are no pictures, and one that never arrived is nothing to look at.
    if (type !== 'image' && type !== 'video') return [];
    // Somebody who is in several departments counts for the first one found.
    const department = departments.find(({ users }) => users.includes(origin.userID));
    // The issue's id and number stay empty here; `galleryOf` fills them in once it knows the
    // issue.
    return [
      {
        ...origin,
        id: createHash('sha1').update(path).digest('hex').slice(0, 24),
        attachmentPath: path,
        attachmentType: type,
        fileSize: sample ? sampleSize(sample) : (file?.size ?? 0),
        submittedDate: localTime(submittedAt),
        siteName: data.sites.get(origin.siteID)?.name ?? '',
        departmentID: department?.departmentID ?? '',
        deptName: department?.name ?? '',
        userName: data.users.get(origin.userID)?.displayName ?? '',
        qnrName: titles.get(origin.questionnaireIndexID)?.title ?? '',
        issueID: '',
        issueNumber: '',
      },
    ];
  };
}

/**
 * One maker is passed to all sources of a gallery, so they share its lookups and converted times.
 */
type RecordMaker = ReturnType<typeof recordMaker>;

/**
 * The files come in the order of the reports, their questions with follow-ups, and within a
 * question the photos before the videos. Documents aren't read at all.
 */
function reportFiles({ data }: Backend, organizationID: string, make: RecordMaker): GalleryFile[] {
  const versions = new Map(data.questionnaires.all().map((one) => [one.questionnaireID, one.questionnaireIndexID]));
  return data.reports
    .all()
    .filter((report) => report.organizationID === organizationID && report.status === 'complete')
    .flatMap((report) =>
      withFollowUps(report.questions).flatMap((question) =>
        [...(question.photos ?? []), ...(question.videos ?? [])].flatMap((path) =>
          make(path, {
            isOfReport: true,
            siteID: report.site,
            userID: report.auditor,
            questionnaireIndexID: versions.get(report.questionnaire ?? '') ?? '',
            question: question.content ?? '',
            answer: readAnswer(question),
            category: question.category ?? '',
            submittedAt: report.datetimeSubmitted ?? '',
          }),
        ),
      ),
    );
}

/**
 * Goes by the series object itself: a new object gets new records, and those of an object that is
 * gone can be collected with it. Until then the records keep the names of sites and people as they
 * were when first made.
 */
const knownSamples = new WeakMap<SamplePictures, GalleryFile[]>();

/** Three pictures for each audit, now and then a video. The audits went round all sites. */
function sampleFiles(backend: Backend, series: SamplePictures, make: RecordMaker): GalleryFile[] {
  const known = knownSamples.get(series);
  if (known) return known;
  const sites = backend.data.sites.all().filter(({ organizationID }) => organizationID === series.organizationID);
  const questionnaires = [...currentQuestionnaires(backend, series.organizationID).values()];
  // Milliseconds from one picture to the next. 900 pictures over 30 days are 48 minutes apart,
  // which puts audits of three pictures 144 minutes apart.
  const step = (series.days * 86_400_000) / series.count;
  const files = Array.from({ length: series.count }, (_, index) => {
    // Pictures 0, 1 and 2 are of audit 0, picture 3 begins audit 1.
    const audit = Math.floor(index / 3);
    // Starts over when the sites are used up. Without any site the remainder is NaN, so this is
    // undefined and the fallbacks below apply.
    const site = sites[audit % sites.length];
    const { questionnaireIndexID = '', questions = [] } = questionnaires[audit % questionnaires.length] ?? {};
    // Goes on with each picture and not with each audit, so the three of an audit can show
    // different questions.
    const question = questions[index % questions.length];
    // Videos are at the indexes 4, 13, 22 and so on: the second picture of every third audit. The
    // time is the same for a whole audit and counts back from the end of the series, less ten
    // minutes. With audits 144 minutes apart, audit 2 was submitted 298 minutes before the end.
    return make(samplePath(site?.siteID ?? '', series.seriesID, index + 1, index % 9 === 4), {
      isOfReport: true,
      siteID: site?.siteID ?? '',
      userID: site?.assignedAuditor ?? '',
      questionnaireIndexID,
      question: question?.content ?? '',
      answer: 'All in order',
      category: question?.category ?? '',
      submittedAt: new Date(Date.parse(series.until) - audit * 3 * step - 600_000).toISOString(),
    });
  }).flat();
  knownSamples.set(series, files);
  return files;
}

/** The newest first. Each file is there once: that of an answer which raised an issue belongs to both. */
export function galleryOf(backend: Backend, user: User): GalleryFile[] {
  const { organizationID } = user;
  const make = recordMaker(backend, organizationID);
  // By path, so that a file named twice in reports gives one record, and an issue can find the
  // record of its photo.
  const files = new Map(reportFiles(backend, organizationID, make).map((file) => [file.attachmentPath, file]));
  for (const issue of issuesOf(backend, user)) {
    const { issueID, siteID, questionnaireIndexID, answer, category, createdBy, createdAt, questionText } = issue;
    const origin = { siteID, questionnaireIndexID, answer, category, userID: createdBy, submittedAt: createdAt };
    for (const path of issue.attachments) {
      // A file that a report has brought keeps the report's question, answer and date. One known
      // from no report is described by the issue instead, and may turn out to be no picture.
      const [file] = files.has(path)
        ? [files.get(path)!]
        : make(path, { ...origin, isOfReport: false, question: questionText });
      // A copy with the issue's id and number takes the old record's place. When several issues
      // have the same file, the last of them is named.
      if (file) files.set(path, { ...file, issueID, issueNumber: issueNumber(issue) });
    }
  }
  const series = backend.data.samplePictures.all().filter((one) => one.organizationID === organizationID);
  const all = [...files.values(), ...series.flatMap((one) => sampleFiles(backend, one, make))];
  // The texts run from year to minute, so comparing them compares times. Equal ones give 0, and as
  // sorting is stable they stay in the order in which they were collected.
  return all.sort((one, other) =>
    one.submittedDate < other.submittedDate ? 1 : one.submittedDate > other.submittedDate ? -1 : 0,
  );
}

/** An empty list narrows nothing. */
export interface GalleryFilter {
  /** Days, "YYYY-MM-DD". */
  startDate?: string;
  /**
   * This day is still included.
   */
  endDate?: string;
  /**
   * "report" or "issue".
   */
  source: string[];
  type: string[];
  qnrs: string[];
  auditors: string[];
  siteID: string[];
  deptIDs: string[];
}

/**
 * A file has to pass every list that isn't empty; within a list one fitting value is enough.
 */
export function filterGallery(files: GalleryFile[], filter: GalleryFilter): GalleryFile[] {
  // The defaults enclose all days when compared as text: the empty text comes before "2026-12-23"
  // and "9999" after it.
  const { startDate = '', endDate = '9999', source } = filter;
  const fits = (values: string[], value: string) => values.length === 0 || values.includes(value);
  return files.filter(
    (file) =>
      dayOf(file) >= startDate &&
      dayOf(file) <= endDate &&
      (source.length === 0 ||
        (source.includes('report') && file.isOfReport) ||
        (source.includes('issue') && file.issueID !== '')) &&
      fits(filter.type, file.attachmentType) &&
      fits(filter.qnrs, file.questionnaireIndexID) &&
      fits(filter.auditors, file.userID) &&
      fits(filter.siteID, file.siteID) &&
      fits(filter.deptIDs, file.departmentID),
  );
}

/** What a search looks at, and what its groups are called. */
export const searchedTexts = {
  questions: ({ question }: GalleryFile) => question,
  categories: ({ category }: GalleryFile) => category,
  // Goes by the number that people see, though the key says id. It is empty for a picture without
  // an issue.
  issueID: ({ issueNumber }: GalleryFile) => issueNumber,
};
type Searched = keyof typeof searchedTexts;

/**
 * Upper and lower case are the same, and an empty search finds everything.
 */
export function searchGallery(files: GalleryFile[], search: string, where: Searched): GalleryFile[] {
  const words = search.toLowerCase();
  return files.filter((file) => searchedTexts[where](file).toLowerCase().includes(words));
}

/**
 * "2026-12-23" gives "December 2026". It starts from the local day, so the time zone isn't applied
 * a second time.
 */
const monthOf = (file: GalleryFile) => dayjs(dayOf(file)).format('MMMM YYYY');

/** In some groupings, one record stands for a whole day, year or site. */
const groupings: Record<string, { key: (file: GalleryFile) => string; standsFor?: (file: GalleryFile) => string }> = {
  days: { key: dayOf },
  months: { key: monthOf, standsFor: dayOf },
  years: { key: (file) => file.submittedDate.slice(0, 4), standsFor: (file) => file.submittedDate.slice(0, 4) },
  sites: { key: ({ siteName }) => siteName, standsFor: ({ siteID }) => siteID },
  ...Object.fromEntries(Object.entries(searchedTexts).map(([name, key]) => [name, { key }])),
};

/**
 * The number is there when the row stands for several files.
 */
type Row = GalleryFile & { noOfAttachments?: number };

/** One page. A group that doesn't fit on it goes on with the next. */
export function pageOf(files: GalleryFile[], grouping: string, page: number, limit: number) {
  // A name that isn't among the groupings, such as "all", leaves the list ungrouped.
  const { key = undefined, standsFor = undefined } = groupings[grouping] ?? {};
  // What has no name to stand under is left out: grouped by issue, pictures without one don't
  // appear.
  const named = key ? files.filter((file) => key(file) !== '') : files;
  // The first file of each group is shown for all of it, with their number: three pictures of one
  // day become one row with 3. Sites are told apart by id, so two of the same name stay two rows.
  // The limit then counts these rows and not the files.
  const rows: Row[] = standsFor
    ? Array.from(groupBy(named, standsFor).values(), (group) => ({ ...group[0]!, noOfAttachments: group.length }))
    : named;
  // All of a question stand together, wherever they come from.
  const ordered = key ? [...groupBy(rows, key).values()].flat() : rows;
  // Pages count from 1, so page 2 with a limit of 30 takes the rows 30 to 59. 61 rows make 3
  // pages, and an empty list still has one. The key goes along so that the caller can group the
  // rows of the page.
  return {
    rows: ordered.slice((page - 1) * limit, page * limit),
    key,
    totalPages: Math.max(1, Math.ceil(ordered.length / limit)),
  };
}

/** As the app reads it. A player can't send a header, so a video's address is signed. */
export async function writeFile(backend: Backend, user: User, file: Row) {
  // Takes out what only filters and groups; the rest, with the number of attachments if there is
  // one, goes to the app.
  const { isOfReport, issueNumber, category, userID, departmentID, questionnaireIndexID, ...shown } = file;
  const isVideo = file.attachmentType === 'video';
  const signedUrl = isVideo ? await signedAddress(backend, user, backend.address, file.attachmentPath) : '';
  return { ...shown, thumbnailPath: '', signedUrl };
}

interface Selection {
  ids: string[];
  days: string[];
  sites: string[];
}

/**
 * One match is enough here, unlike in a filter, and three empty lists choose nothing. A file that
 * matches by id and by site is still there once.
 */
export const selectFiles = (files: GalleryFile[], { ids, days, sites }: Selection): GalleryFile[] =>
  files.filter((file) => ids.includes(file.id) || days.includes(dayOf(file)) || sites.includes(file.siteID));
