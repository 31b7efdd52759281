// A browser has its own source of secure random values.
export {};
