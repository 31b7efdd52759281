export const permissionEs = {
  permission: {
    title: 'PERMISO DE {type:string}',
    description: 'Por favor habilite el PERMISO DE {type:string} para Tavelo en la configuración de su aplicación.',
    openSettings: 'Abrir Configuración',
    skip: 'Omitir',
    notAvailableOffline: 'No Disponible Sin Conexión',
    checkConnection: 'Esta función no está disponible sin conexión. Para usarla, desactive el modo sin conexión y compruebe su conexión a internet.',
  },
} as const;
