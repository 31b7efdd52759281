// Every browser that the app runs in has these.
export {};
