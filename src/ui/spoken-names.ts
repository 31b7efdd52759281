/** What a screen reader says for buttons that show only an icon. A caller's `aria-label` replaces it. */
export const spokenNames = {
  back: 'Back',
  clearSearch: 'Clear search',
  close: 'Close',
  showPassword: 'Show password',
  hidePassword: 'Hide password',
};
