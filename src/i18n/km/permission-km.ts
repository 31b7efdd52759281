export const permissionKm = {
  permission: {
    title: 'ការអនុញ្ញាត {type:string}',
    description: 'សូមបើកការអនុញ្ញាត {type:string} សម្រាប់ Tavelo ក្នុងការកំណត់កម្មវិធីរបស់អ្នក។',
    openSettings: 'បើកការកំណត់',
    skip: 'រំលង',
    notAvailableOffline: 'មិនអាចប្រើក្រៅបណ្តាញបាន',
    checkConnection: 'មុខងារនេះមិនអាចប្រើក្រៅបណ្តាញបានទេ។ សូមបិទម៉ូដក្រៅបណ្តាញ ហើយពិនិត្យការភ្ជាប់អ៊ីនធឺណិតរបស់អ្នក ដើម្បីប្រើមុខងារនេះ។',
  },
} as const;
