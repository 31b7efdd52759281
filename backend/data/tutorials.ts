/** By language; the others have none. The ids are those of the videos. */
export const tutorials: { [locale: string]: { id: string; title: string }[] | undefined } = {
  en: [
    { id: 'first-audit', title: 'Your First Audit, From Check In to Submit' },
    { id: 'without-a-network', title: 'Work Without a Network' },
    { id: 'solve-an-issue', title: 'Solve an Issue With Your Team' },
  ],
  id: [
    { id: 'audit-pertama', title: 'Audit Pertama Anda, dari Check In hingga Kirim' },
    { id: 'tanpa-jaringan', title: 'Bekerja Tanpa Jaringan' },
  ],
  ko: [{ id: 'cheot-gamsa', title: '첫 점검: 체크인부터 제출까지' }],
};
