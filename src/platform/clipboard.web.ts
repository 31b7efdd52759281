import { type CopyText } from './contracts';

/** The phones' library says "copied" here even when the browser has refused. */
export const copyText: CopyText = async (text) => navigator.clipboard.writeText(text);
