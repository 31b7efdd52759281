/** Keeps out slips of the finger; whether the address exists, only its server knows. */
export const isEmailAddress = (text: string) => /^[^\s@,;]+@[^\s@,;]+\.[^\s@,;.]+$/.test(text);
