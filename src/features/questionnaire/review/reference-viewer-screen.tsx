/*
 * Shows the web page whose encoded address is in the query, with a button to open it in the
 * browser.
 */
import { fixedTexts } from '@/features/review/fixed-texts';
import { useI18nContext } from '@/i18n/i18n-context';
import { WebPage } from '@/platform/web-page';
import { useRouter } from '@/services/navigation/use-router';
import { ListEmptyItem, Screen, ScreenHeader } from '@/ui';
import { OpenInBrowser } from '@/ui/open-in-browser';

import { readReference } from './reference-address';

/** A page that explains a question. */
export function ReferenceViewerScreen() {
  const { LL } = useI18nContext();
  const { noReference, noReferenceReason } = LL.questionnaire.error;
  const { query, back } = useRouter();
  // Undefined when the query is absent, can't be decoded or holds something other than an http or
  // https address. The page and the browser button both depend on it, so neither is ever given
  // such a value; the person sees the empty notice instead.
  const address = readReference(query.referenceURL);
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{fixedTexts.referenceSite}</ScreenHeader.Title>
        {address && <OpenInBrowser address={address} />}
      </ScreenHeader>
      {address ? (
        <WebPage address={address} title={fixedTexts.referenceSite} />
      ) : (
        <ListEmptyItem title={noReference()} description={noReferenceReason()} />
      )}
    </Screen>
  );
}
