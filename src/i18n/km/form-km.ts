export const formKm = {
  error: {
    maxCharacterExceeded: 'លើសចំនួនតួអក្សរអតិបរមា',
    noEmpty: 'ចម្លើយមិនអាចទទេបានទេ',
    chooseOne: 'សូមជ្រើសរើសចម្លើយយ៉ាងតិចមួយ',
  },
} as const;
