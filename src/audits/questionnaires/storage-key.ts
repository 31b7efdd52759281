/** Names of entries in the key-value store. Those of reports stand with the unsent work. */
export const StorageKey = {
  OFFLINE_QUESTIONNAIRES: 'offline-questionnaires',
  OFFLINE_QUESTIONNAIRES_MAP: 'offline-questionnaires-map',
  OFFLINE_QUESTIONNAIRES_LAST_UPDATED_DATETIME: 'offline-questionnaires-last-updated-datetime',
  OVERVIEW_LAST_UPDATED_DATETIME: 'overview-last-updated-datetime',
} as const;
