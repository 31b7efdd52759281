import { type SectionForm, type TeamSection } from './team-records';

/** The site is "shop", and the server knows the report as "a_b". */
export const reportID = 'shop_a_b';

/** One that nobody has. */
export const freeSection: TeamSection = {
  userID: '',
  displayName: '',
  email: '',
  photoUrl: '',
  checkInAt: null,
  checkOutAt: null,
  sectionName: 'Racking',
  sectionID: 's',
  sectionIdx: 0,
  required: true,
  isSubmitted: false,
  sectionWriteLock: true,
  percentage: 0,
  totalAnsweredQuestions: 0,
};

/** As the server sends it. */
export const formWith = (answer: string, datetimeUpdated = '2026-03-02T03:00:00Z'): SectionForm => ({
  questions: [{ type: 'open', content: 'Is it tidy?', comment: answer }],
  datetimeUpdated,
});
