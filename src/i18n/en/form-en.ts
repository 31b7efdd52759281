export const formEn = {
  error: {
    maxCharacterExceeded: 'Maximum characters exceeded',
    noEmpty: 'Answer could not be empty',
    chooseOne: 'Choose at least one answer',
  },
} as const;
