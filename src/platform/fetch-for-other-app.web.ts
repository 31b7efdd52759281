import { type FetchForOtherApp } from './contracts';
import { fetchAnswer } from './fetch-answer.web';

export const fetchForOtherApp: FetchForOtherApp = async (request) => {
  // The tab couldn't tell the app that the address has ended.
  const answer = await fetchAnswer(request);
  await answer.body?.cancel();
  return async () => {
    const tab = window.open(request.address);
    if (!tab) throw new Error('The browser opens no tab');
    tab.opener = null;
  };
};
