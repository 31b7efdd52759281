// Written by scripts/dictionary.mjs.
export const errorsEs = {
  offlineMode: 'No Tiene Conexión',
  syncAvailableOnline: 'Podrá sincronizar sus respuestas cuando vuelva a tener conexión.',
  syncFailed: 'Falló la Sincronización',
  serverTrouble: 'Hay un problema en nuestro servidor',
  keptForLater: 'Lo que ingresó sigue en este dispositivo. Inténtelo de nuevo más tarde.',
  photosLeftOut: 'Algunas fotos no se agregaron: se alcanzó el límite.',
  checkInternetConnection: 'Compruebe su conexión a internet e inténtelo de nuevo.',
  filesNotUploaded: 'Sus respuestas están guardadas. Algunos archivos no se pudieron subir: siguen en este dispositivo y se enviarán en la próxima sincronización.',
  notStored: 'No se pudo guardar su último cambio',
  freeSpace: 'Es posible que no quede espacio en este dispositivo. Libere espacio y vuelva a hacer el cambio.',
  filesNotStored: 'La aplicación se cerró antes de guardar todos sus archivos nuevos. Archivos que faltan: {count}. Agréguelos de nuevo.',
  storeLost: 'No se puede leer lo que guardaba este teléfono',
  storeLostHint: 'Es posible que falten respuestas que aún no se habían enviado. Revise sus auditorías y contacte con soporte antes de eliminar la aplicación.',
  notOpened: 'Esto no se puede abrir en este dispositivo',
} as const;
