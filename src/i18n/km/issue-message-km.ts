export const issueMessageKm = {
  statusLabel: {
    open: 'បើក',
    resolved: 'បានដោះស្រាយ',
    blocked: 'មិនត្រឹមត្រូវ',
    'in-review': 'កំពុងពិនិត្យ',
    expired: 'ផុតកំណត់',
    'in-progress': 'កំពុងធ្វើការ',
  },
  create: {
    add: 'បានបន្ថែមបញ្ហាទៅក្នុងការតាមដានបញ្ហា',
  },
  assignedDepartment: {
    update: 'បានប្តូរផ្នែកទទួលបន្ទុកទៅ {payload:string}',
    remove: 'បានដកផ្នែកទទួលបន្ទុកចេញ',
  },
  assignedTo: {
    update: 'បានប្តូរអ្នកត្រួតពិនិត្យទទួលបន្ទុកទៅ {payload:string}',
    default: 'អ្នកត្រូវបានចាត់តាំងជាអ្នកត្រួតពិនិត្យនៃបញ្ហានេះ',
  },
  dueDate: {
    update: 'បានប្តូរថ្ងៃផុតកំណត់ទៅ {payload:string}',
  },
  severity: {
    update: 'បានប្តូរពណ៌សម្គាល់នៃបញ្ហាទៅ {payload:string}',
  },
  priority: {
    update: 'បានប្តូរអាទិភាពទៅ {payload:string}',
  },
  status: {
    update: 'បានប្តូរស្ថានភាពបញ្ហាពី {prevStatus:string} ទៅ {currentStatus:string}',
  },
  comment: {
    add: '{payload:string} បានបញ្ចេញមតិលើបញ្ហានេះ',
  },
  members: {
    add: 'បានបន្ថែម {payload:string} ទៅក្នុងសមាជិកនៃបញ្ហា',
    remove: 'បានដក {payload:string} ចេញពីសមាជិកនៃបញ្ហា',
  },
  escalation: {
    default: 'បញ្ហានេះត្រូវបានបញ្ជូនបន្តទៅ {payload:string}',
  },
  review: {
    create: 'បានដាក់សំណើអនុម័ត',
    cancel: 'បានបោះបង់សំណើអនុម័ត',
    approved: 'បានអនុម័តសំណើនេះ',
    approvedRequest: 'សំណើនេះត្រូវបានអនុម័ត',
    rejected: 'បានបដិសេធសំណើនេះ',
    rejectedRequest: 'សំណើនេះត្រូវបានបដិសេធ',
  },
  translate: {
    seeOriginal: 'មើលអត្ថបទដើម',
    seeTranslation: 'មើលការបកប្រែ',
    translationInfo: 'ការបកប្រែធ្វើឡើងដោយ AI។ សូមផ្ទៀងផ្ទាត់មតិយោបល់សំខាន់ៗ។',
    translationErrorHeader: 'ការបកប្រែបរាជ័យ',
    translationErrorDesc: 'មិនអាចបកប្រែបានទេ។ សូមព្យាយាមម្តងទៀតនៅពេលក្រោយ។',
  },
} as const;
