export const issueMessageEs = {
  statusLabel: {
    open: 'Abierto',
    resolved: 'Resuelto',
    blocked: 'Bloqueado',
    'in-review': 'En Revisión',
    expired: 'Vencido',
    'in-progress': 'En Progreso',
  },
  create: {
    add: 'agregó una incidencia al registro de incidencias',
  },
  assignedDepartment: {
    update: 'cambió el departamento asignado por {payload:string}',
    remove: 'quitó el departamento asignado',
  },
  assignedTo: {
    update: 'cambió el auditor asignado por {payload:string}',
    default: 'Se le asignó como auditor de esta incidencia',
  },
  dueDate: {
    update: 'cambió la fecha límite a {payload:string}',
  },
  severity: {
    update: 'cambió la bandera de la incidencia a {payload:string}',
  },
  priority: {
    update: 'cambió la prioridad a {payload:string}',
  },
  status: {
    update: 'Cambió el estado de la incidencia de {prevStatus:string} a {currentStatus:string}',
  },
  comment: {
    add: '{payload:string} comentó en la incidencia',
  },
  members: {
    add: 'agregó a {payload:string} a los miembros de la incidencia',
    remove: 'quitó a {payload:string} de los miembros de la incidencia',
  },
  escalation: {
    default: 'Esta incidencia se escaló a {payload:string}',
  },
  review: {
    create: 'Creó una solicitud de aprobación',
    cancel: 'Canceló la solicitud de aprobación',
    approved: 'Aprobó esta solicitud',
    approvedRequest: 'Esta solicitud fue aprobada',
    rejected: 'Rechazó esta solicitud',
    rejectedRequest: 'Esta solicitud fue rechazada',
  },
  translate: {
    seeOriginal: 'Ver Original',
    seeTranslation: 'Ver Traducción',
    translationInfo: 'Las traducciones se generan con IA. Verifique los comentarios importantes.',
    translationErrorHeader: 'Error de Traducción',
    translationErrorDesc: 'No se pudo procesar. Inténtelo de nuevo más tarde.',
  },
} as const;
