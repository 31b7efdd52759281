export const issueMessageEn = {
  create: {
    add: 'added an issue to the issue tracker',
  },
  assignedDepartment: {
    update: 'changed the assigned department to {payload:string}',
    remove: 'removed the assigned department',
  },
  assignedTo: {
    update: 'changed the assigned auditor to {payload:string}',
    default: 'You have been assigned to be the auditor of this issue',
  },
  dueDate: {
    update: 'changed the due date to {payload:string}',
  },
  severity: {
    update: 'changed the flag of the issue to {payload:string}',
  },
  priority: {
    update: 'changed the priority to {payload:string}',
  },
  status: {
    update: 'Changed issue status from {prevStatus:string}  to {currentStatus:string}',
  },
  comment: {
    add: '{payload:string} commented on the issue',
  },
  members: {
    add: 'added {payload:string} to the issue members',
    remove: 'remove {payload:string} from the issue members',
  },
  escalation: {
    default: 'This issue has been escalated to {payload:string}',
  },
  statusLabel: {
    open: 'Open',
    resolved: 'Resolved',
    expired: 'Expired',
    blocked: 'Invalid',
    'in-review': 'In Review',
    'in-progress': 'In Progress',
  },
  review: {
    create: 'Raised an approval request',
    cancel: 'Cancelled the approval request',
    approved: 'Approved this request',
    approvedRequest: 'This request has been approved',
    rejected: 'Rejected this request',
    rejectedRequest: 'This request has been rejected',
  },
  translate: {
    seeOriginal: 'See Original',
    seeTranslation: 'See Translation',
    translationInfo: 'Translations are AI-generated. Please verify important comments.',
    translationErrorHeader: 'Translation Error',
    translationErrorDesc: 'Unable to process. Please try again later.',
  },
} as const;
