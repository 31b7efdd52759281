export const formTh = {
  error: {
    maxCharacterExceeded: 'เกินจำนวนอักขระสูงสุด',
    noEmpty: 'คำตอบไม่สามารถเว้นว่างได้',
    chooseOne: 'เลือกอย่างน้อยหนึ่งคำตอบ',
  },
} as const;
