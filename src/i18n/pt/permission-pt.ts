export const permissionPt = {
  permission: {
    title: 'PERMISSÃO {type:string}',
    description: 'Por favor, ative a PERMISSÃO {type:string} para o Tavelo nas configurações do seu aplicativo.',
    openSettings: 'Abrir Configurações',
    skip: 'Pular',
    notAvailableOffline: 'Não Disponível Offline',
    checkConnection: 'Este recurso não está disponível offline. Desative o modo offline e verifique sua conexão com a internet para usar este recurso.',
  },
} as const;
