export const accountActivationKm = {
  activateAccount: 'បើកដំណើរការគណនី',
  activationModal: {
    description1: 'យើងបានផ្ញើតំណផ្ទៀងផ្ទាត់ទៅអ៊ីមែលរបស់អ្នកហើយ។',
    description2: 'ប្រសិនបើរកមិនឃើញអ៊ីមែលក្នុងប្រអប់សំបុត្រទេ សូមពិនិត្យថតសារឥតបានការ។',
    title: 'បើកដំណើរការគណនីរបស់អ្នក',
  },
  backToLogin: 'ត្រឡប់ទៅការចូលគណនី',
  enterDetails: 'បញ្ចូលអ៊ីមែលដែលអ្នកបានចុះឈ្មោះ ដើម្បីផ្ទៀងផ្ទាត់គណនី។',
  form: {
    email: {
      label: 'អាសយដ្ឋានអ៊ីមែល',
      placeholder: 'បញ្ចូលអាសយដ្ឋានអ៊ីមែល',
    },
  },
  verifyAccount: 'ផ្ទៀងផ្ទាត់គណនី',
} as const;
