export const formEs = {
  error: {
    maxCharacterExceeded: 'Se superó el máximo de caracteres',
    noEmpty: 'La respuesta no puede estar vacía',
    chooseOne: 'Elija al menos una respuesta',
  },
} as const;
