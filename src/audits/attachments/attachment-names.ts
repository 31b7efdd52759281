import { padZeroes } from '@/services/files/file-names';

/** "Q003", and "Q003-CQ001" for its first follow-up question. Positions count from 0. */
export function getQuestionSerialNumber(position: number, followUpPosition?: number): string {
  const followUp = followUpPosition === undefined ? '' : `-CQ${padZeroes(followUpPosition + 1, 3)}`;
  return `Q${padZeroes(position + 1, 3)}${followUp}`;
}

/** Ids come from addresses: none may lead into another folder. */
function asFolder(id: string): string {
  if (!id || /[/\\]|\.\./.test(id)) throw new Error(`Not the name of a folder: ${id}`);
  return id;
}

interface QuestionPlace {
  siteID: string;
  firebaseReportID: string;
  /** The section of a team's audit. All share a folder, and each counts its questions from the first. */
  sectionIndex?: number;
  position: number;
  followUpPosition?: number;
}

/** Where the names of a question's files begin. The folder of the report moves when the report gets another id. */
export function getQuestionFilePath({ siteID, firebaseReportID, sectionIndex, ...question }: QuestionPlace): string {
  const section = sectionIndex === undefined ? '' : `S${padZeroes(sectionIndex + 1, 3)}-`;
  const serialNumber = getQuestionSerialNumber(question.position, question.followUpPosition);
  return `${getReportFolder(siteID, firebaseReportID)}/${section}${serialNumber}`;
}

/** Holds all files of a report. */
export const getReportFolder = (siteID: string, firebaseReportID: string) =>
  `${asFolder(siteID)}/${asFolder(firebaseReportID)}`;
