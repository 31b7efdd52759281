// Written by scripts/dictionary.mjs.
export const errorsPt = {
  offlineMode: 'Você Está Offline',
  syncAvailableOnline: 'Você poderá sincronizar suas respostas quando estiver online novamente.',
  syncFailed: 'Falha na Sincronização',
  serverTrouble: 'Nosso servidor está com um problema',
  keptForLater: 'O que você inseriu continua neste dispositivo. Tente novamente mais tarde.',
  photosLeftOut: 'Algumas fotos não foram adicionadas: o limite foi atingido.',
  checkInternetConnection: 'Por favor, verifique sua conexão com a internet e tente novamente.',
  filesNotUploaded: 'Suas respostas estão salvas. Não foi possível enviar alguns arquivos: eles continuam neste dispositivo e vão na próxima sincronização.',
  notStored: 'Não foi possível salvar sua última alteração',
  freeSpace: 'Este dispositivo pode estar sem espaço. Libere espaço e faça a alteração novamente.',
  filesNotStored: 'O aplicativo foi fechado antes de salvar todos os seus novos arquivos. Arquivos que faltam: {count}. Adicione-os novamente.',
  storeLost: 'Não é possível ler o que este celular guardava',
  storeLostHint: 'Respostas que ainda não foram enviadas podem ter se perdido. Verifique suas auditorias e fale com o suporte antes de excluir o aplicativo.',
  notOpened: 'Isto não pode ser aberto no seu dispositivo',
} as const;
