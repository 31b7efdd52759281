export const issueMessagePt = {
  create: {
    add: 'adicionou um problema ao rastreador de problemas',
  },
  assignedDepartment: {
    update: 'Mudou o departamento atribuído para {payload:string}',
    remove: 'Removeu o departamento atribuído',
  },
  assignedTo: {
    update: 'Mudou o auditor atribuído para {payload:string}',
    default: 'Você foi designado para ser o auditor deste problema',
  },
  dueDate: {
    update: 'Mudou a data de vencimento para {payload:string}',
  },
  severity: {
    update: 'Mudou a bandeira do problema para {payload:string}',
  },
  priority: {
    update: 'Mudou a prioridade para {payload:string}',
  },
  status: {
    update: 'Mudou o status do problema de {prevStatus:string} para {currentStatus:string}',
  },
  comment: {
    add: '{payload:string} comentou sobre o problema',
  },
  members: {
    add: 'Adicionou {payload:string} aos membros do problema',
    remove: 'Removeu {payload:string} dos membros do problema',
  },
  escalation: {
    default: 'Este problema foi escalado para {payload:string}',
  },
  statusLabel: {
    open: 'Aberto',
    resolved: 'Resolvido',
    expired: 'Expirado',
    blocked: 'Inválido',
    'in-review': 'Em Revisão',
    'in-progress': 'Em Progresso',
  },
  review: {
    create: 'Foi levantada uma solicitação de aprovação',
    cancel: 'A solicitação de aprovação foi cancelada',
    approved: 'Esta solicitação foi aprovada',
    approvedRequest: 'Esta solicitação foi aprovada',
    rejected: 'Esta solicitação foi rejeitada',
    rejectedRequest: 'Esta solicitação foi rejeitada',
  },
  translate: {
    seeOriginal: 'Ver Original',
    seeTranslation: 'Ver Tradução',
    translationInfo: 'As traduções são geradas por IA. Por favor, verifique os comentários importantes.',
    translationErrorHeader: 'Erro de Tradução',
    translationErrorDesc: 'Não foi possível processar. Tente novamente mais tarde.',
  },
} as const;
