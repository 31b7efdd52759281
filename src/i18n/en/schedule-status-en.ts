// Written by scripts/dictionary.mjs.
export const scheduleStatusEn = {
  all: 'All',
  completed: 'Completed',
  'in-progress': 'In Progress',
  'not-started': 'Not Started',
  overdue: 'Overdue',
  saved: 'Saved',
  saving: 'Saving',
  unsaved: 'Unsaved',
  pending: 'Pending',
  none: 'None',
  pendingUpload: 'Pending Upload',
  sections: 'Sections',
  savedLocally: 'Saved Locally',
} as const;
