/** In English in every language. */
export const fixedTexts = {
  attachmentUploadFailed: 'Attachment Upload Failed',
  noGradesOffline: 'Unable to display grades, offline mode.',
  fieldRequired: 'This field is required',
  fieldTooLong: 'Maximum 255 characters',
  reportSaved: 'Report Successfully Saved',
  returnToHome: 'Return to Home',
  referenceSite: 'Reference Site',
} as const;
