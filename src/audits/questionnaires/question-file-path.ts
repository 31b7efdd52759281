const serial = (position: number) => String(position + 1).padStart(3, '0');

/** Where the names of a question's files begin. The folder of the report moves when the report gets another id. */
export function getQuestionFilePath(
  siteID: string,
  firebaseReportID: string,
  position: number,
  followUpPosition?: number,
): string {
  const followUp = followUpPosition === undefined ? '' : `-CQ${serial(followUpPosition)}`;
  return `${siteID}/${firebaseReportID}/Q${serial(position)}${followUp}`;
}
