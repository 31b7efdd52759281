export const validationTh = {
  invalidEmail: 'กรุณาใส่อีเมลที่ถูกต้อง',
  invalidPassword: 'กรุณาใส่รหัสผ่านของคุณ',
} as const;
