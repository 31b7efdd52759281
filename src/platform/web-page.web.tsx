import { type WebPageProps } from './contracts';

/** Fills its parent. The page has no part in the app: it can't read its storage or lead it elsewhere. */
export const WebPage = ({ address, title }: WebPageProps) => (
  <iframe
    src={address}
    title={title}
    sandbox="allow-scripts allow-forms allow-popups"
    referrerPolicy="no-referrer"
    style={{ flex: 1, border: 0 }}
  />
);
