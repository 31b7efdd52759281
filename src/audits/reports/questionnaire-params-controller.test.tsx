import { renderRouter } from 'expo-router/testing-library';

import { questionnaireParamsController } from './questionnaire-params-controller';

let params: unknown[];

function Questionnaire() {
  const { useFirebaseReportID, useAuditType, useSectionIndex } = questionnaireParamsController;
  params = [useFirebaseReportID()[0], useAuditType()[0], useSectionIndex()[0]];
  return null;
}

const open = (query: string) =>
  renderRouter({ questionnaire: Questionnaire }, { initialUrl: `/questionnaire?${query}` });

test.each([
  ['firebaseReportID=a_b', ['a_b', 'single', undefined]],
  ['auditType=team&sectionIndex=2', ['', 'team', 2]],
  ['auditType=team&sectionIndex=0&sectionIndex=3', ['', 'team', 0]],
])('%s names a report', (query, expected) => {
  open(query);
  expect(params).toEqual(expected);
});

test.each([
  ['auditType=team', 'Section index is required for team audit'],
  ['auditType=team&sectionIndex=', 'Section index is required for team audit'],
  ['sectionIndex=first', 'Invalid section index, audit type'],
  ['auditType=other', 'Invalid section index, audit type'],
])('%s fails the screen', (query, reason) => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  expect(() => open(query)).toThrow(reason);
});
