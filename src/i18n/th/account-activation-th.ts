export const accountActivationTh = {
  activateAccount: 'เปิดใช้งานบัญชี',
  activationModal: {
    description1: 'เราได้ส่งลิงก์ยืนยันไปยังอีเมลของคุณแล้ว',
    description2: 'หากคุณไม่พบอีเมลในกล่องขาเข้า, โปรดตรวจสอบในโฟลเดอร์สแปม',
    title: 'เปิดใช้งานบัญชีของคุณ',
  },
  backToLogin: 'กลับไปที่หน้าเข้าสู่ระบบ',
  enterDetails: 'ป้อนอีเมลที่ลงทะเบียนเพื่อยืนยันบัญชีของคุณ',
  form: {
    email: {
      label: 'ที่อยู่อีเมล',
      placeholder: 'ป้อนที่อยู่อีเมล',
    },
  },
  verifyAccount: 'ยืนยันบัญชี',
} as const;
