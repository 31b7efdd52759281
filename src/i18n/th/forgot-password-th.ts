// Written by scripts/dictionary.mjs.
export const forgotPasswordTh = {
  backToLogin: 'กลับไปที่หน้าเข้าสู่ระบบ',
  emailSent: {
    description1: 'เราได้ส่งลิงก์เพื่อรีเซ็ตรหัสผ่านไปยังอีเมลของคุณแล้ว',
    description2: 'หากคุณไม่พบอีเมลในกล่องขาเข้า, โปรดตรวจสอบในโฟลเดอร์สแปม',
    title: 'รีเซ็ตรหัสผ่าน',
  },
  forgotDescription: 'ดูเหมือนว่าคุณจะลืมรหัสผ่าน ไม่ต้องกังวล! กรุณาป้อนอีเมลที่เชื่อมโยงกับบัญชีของคุณเพื่อส่งคำขอรีเซ็ตรหัสผ่าน',
  forgotPassword: 'ลืมรหัสผ่าน?',
  form: {
    email: {
      label: 'ที่อยู่อีเมล',
      placeholder: 'ป้อนที่อยู่อีเมล',
    },
  },
  getResetLink: 'รับลิงก์รีเซ็ต',
} as const;
