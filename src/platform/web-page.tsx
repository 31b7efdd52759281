import { WebView } from 'react-native-webview';

import { type WebPageProps } from './contracts';

/** Fills its parent. The page can lead only to others of the web. */
export const WebPage = ({ address, title }: WebPageProps) => (
  <WebView source={{ uri: address }} originWhitelist={['http://*', 'https://*']} accessibilityLabel={title} />
);
