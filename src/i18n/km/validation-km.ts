export const validationKm = {
  invalidEmail: 'សូមបញ្ចូលអ៊ីមែលត្រឹមត្រូវ។',
  invalidPassword: 'សូមបញ្ចូលពាក្យសម្ងាត់របស់អ្នក។',
} as const;
