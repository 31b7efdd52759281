// Written by scripts/dictionary.mjs.
export const errorsKm = {
  checkInternetConnection: 'សូមពិនិត្យការភ្ជាប់អ៊ីនធឺណិតរបស់អ្នក ហើយព្យាយាមម្តងទៀត។',
  freeSpace: 'ឧបករណ៍នេះប្រហែលជាអស់ទំហំផ្ទុក។ សូមលុបអ្វីខ្លះដើម្បីឱ្យមានទំហំទំនេរ រួចធ្វើការកែប្រែម្តងទៀត។',
  notStored: 'មិនអាចរក្សាទុកការកែប្រែចុងក្រោយរបស់អ្នកបានទេ',
  offlineMode: 'អ្នកនៅក្រៅបណ្តាញ',
  syncAvailableOnline: 'អ្នកអាចធ្វើសមកាលកម្មចម្លើយរបស់អ្នក នៅពេលមានអ៊ីនធឺណិតវិញ។',
  syncFailed: 'សមកាលកម្មបរាជ័យ',
} as const;
