import { type SupportChatUser } from '@/platform/contracts';
import { supportChat } from '@/platform/support-chat';
import { envConfig } from '@/services/env-config';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

const { supportChatAccount: account } = envConfig;

/** Nothing in a browser, and in an app without an account of the chat service. */
const client = account.appId && account.appKey ? supportChat : undefined;

const reportFailure = (error: unknown) => observabilitySentry.logError(error);

export const supportChatClient = {
  isAvailable: client !== undefined,
  start: () => void client?.start(account).catch(reportFailure),
  open: async (user: SupportChatUser) => client?.open(user),
  /** Part of every sign-out, also of one that happens before any screen. */
  forgetUser() {
    client?.start(account).then(client.forgetUser).catch(reportFailure);
  },
};
