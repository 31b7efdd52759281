// Written by scripts/dictionary.mjs.
export const forgotPasswordKm = {
  backToLogin: 'ត្រឡប់ទៅការចូលគណនី',
  emailSent: {
    description1: 'យើងបានផ្ញើតំណកំណត់ពាក្យសម្ងាត់ឡើងវិញទៅអ៊ីមែលរបស់អ្នកហើយ។',
    description2: 'ប្រសិនបើរកមិនឃើញអ៊ីមែលក្នុងប្រអប់សំបុត្រទេ សូមពិនិត្យថតសារឥតបានការ។',
    title: 'កំណត់ពាក្យសម្ងាត់ឡើងវិញ',
  },
  forgotDescription: 'មើលទៅអ្នកបានភ្លេចពាក្យសម្ងាត់។ កុំបារម្ភ! សូមបញ្ចូលអ៊ីមែលនៃគណនីរបស់អ្នក ដើម្បីស្នើសុំកំណត់ពាក្យសម្ងាត់ឡើងវិញ។',
  forgotPassword: 'ភ្លេចពាក្យសម្ងាត់',
  form: {
    email: {
      label: 'អាសយដ្ឋានអ៊ីមែល',
      placeholder: 'បញ្ចូលអាសយដ្ឋានអ៊ីមែល',
    },
  },
  getResetLink: 'ទទួលតំណកំណត់ឡើងវិញ',
} as const;
