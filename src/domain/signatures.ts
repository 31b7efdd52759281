export interface Signature {
  name: string;
  position: string;
  /** The image: a file on the phone, then where it was uploaded to. Empty while unsigned. */
  path: string;
  isSigned: boolean;
}

export const emptySlot: Signature = { isSigned: false, name: '', position: '', path: '' };

export interface SelfieSignature {
  title: string;
  path: string;
}
