export const formId = {
  error: {
    maxCharacterExceeded: 'Jumlah karakter melebihi batas',
    noEmpty: 'Jawaban tidak boleh kosong',
    chooseOne: 'Pilih minimal satu jawaban',
  },
} as const;
