/** Names of entries in the key-value store. Those of reports outlive a sign-out, see `forgetPersonalData`. */
export const StorageKey = {
  QUESTIONNAIRES: 'questionnaires',
  QUESTIONNAIRES_INDEX: 'questionnaires-index',
  QUESTIONNAIRES_UNREADABLE: 'questionnaires-unreadable',
  OFFLINE_QUESTIONNAIRES: 'offline-questionnaires',
  OFFLINE_QUESTIONNAIRES_MAP: 'offline-questionnaires-map',
  OFFLINE_QUESTIONNAIRES_LAST_UPDATED_DATETIME: 'offline-questionnaires-last-updated-datetime',
  OVERVIEW_LAST_UPDATED_DATETIME: 'overview-last-updated-datetime',
} as const;
