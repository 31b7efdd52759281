export const formPt = {
  error: {
    maxCharacterExceeded: 'Número máximo de caracteres excedido',
    noEmpty: 'A resposta não pode estar vazia',
    chooseOne: 'Escolha pelo menos uma resposta',
  },
} as const;
