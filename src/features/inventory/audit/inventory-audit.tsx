/*
 * Draws the audit screen around one audit, which the provider is given by report id and which the
 * header, progress, list and review button share. Saving takes two paths: AuditLife calls
 * saveBehind unasked when the screen comes and when it goes, while the header's button stores the
 * counts on the phone and then saves them. Progress follows filledAtom in the root store, so
 * counting a product doesn't need the whole screen to be drawn again.
 */
import { useAtomValue } from 'jotai';
import Save from 'lucide-react-native/icons/save';
import { useCallback, useEffect } from 'react';

import { loadFileSheets } from '@/features/camera/late-sheets';
import { useInventoryAddress } from '@/features/inventory/inventory-address';
import { StockAuditProvider, useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useShowPayoff } from '@/features/inventory/use-show-payoff';
import { useI18nContext } from '@/i18n/i18n-context';
import { fetchAhead } from '@/platform/fetch-ahead';
import { useOutcome } from '@/platform/use-outcome';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { useMutation } from '@/services/query/queries';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Alert, ProgressBar, Screen, ScreenHeader, Spinner, Text, useToastController, XStack, YStack } from '@/ui';

import { InventoryCategoryList } from './product-list';
import { InventoryReviewBtn } from './review-button';

/** Where the products of a site are counted, or what came in and went out. */
export function InventoryAudit() {
  const { draftReportID } = useInventoryAddress();
  return (
    <Screen>
      <StockAuditProvider reportID={draftReportID}>
        <AuditLife />
        <InventoryAuditHeader />
        <InventoryProgress />
        <InventoryCategoryList />
        <InventoryReviewBtn />
      </StockAuditProvider>
    </Screen>
  );
}

/** What goes to the server without anybody asking for it: what an earlier visit has left, and what this one leaves. */
function AuditLife() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const audit = useStockAudit();
  const showPayoff = useShowPayoff(audit);
  const syncing = LL.inventory.schedules.syncingSave;
  // Runs once for each audit: saveBehind on arrival, with a toast if it answers truthy, and again
  // in the cleanup when the screen goes or the audit changes. LL and showPayoff are left out of
  // the dependencies, since a change of either would otherwise run the cleanup and save in the
  // middle of a visit.
  useEffect(() => {
    if (audit.saveBehind(showPayoff)) toast.show(syncing(), { preset: 'info' });
    return () => void audit.saveBehind(showPayoff);
    // eslint-disable-next-line react-hooks/exhaustive-deps -- another language is no other visit
  }, [audit, toast]);
  const { isOffline } = useConnectivity();
  // Runs on arrival if there is a network, and again each time isOffline turns false, so files
  // that had to wait are fetched when the connection is back.
  useEffect(() => {
    if (!isOffline) void audit.bringFiles();
  }, [audit, isOffline]);
  // Whoever has opened an audit can take photos of its products without a network.
  useEffect(() => fetchAhead(loadFileSheets), []);
  return null;
}

/**
 * The button is disabled while a save is pending, so a second press starts no second save beside
 * the first. The alert stays for as long as isFailingAtom is truthy, and reads it from
 * rootStateStore by name, not from whichever store is nearest.
 */
function InventoryAuditHeader() {
  const { LL } = useI18nContext();
  const texts = LL.inventory.audit;
  const { back } = useRouter();
  const audit = useStockAudit();
  const save = useSaveAsDraft();
  return (
    <>
      <ScreenHeader>
        <ScreenHeader.BackButton testID="inventory-audit-back-btn" onPress={back} />
        <ScreenHeader.Title>
          {audit.report.scheduleType === 'opname' ? texts.stockOpname() : texts.stockMovement()}
        </ScreenHeader.Title>
        <ScreenHeader.ButtonIcon
          ml="auto"
          aria-label={LL.common.save()}
          disabled={save.isPending}
          onPress={() => save.mutate()}
        >
          {save.isPending ? <Spinner /> : <Save />}
        </ScreenHeader.ButtonIcon>
      </ScreenHeader>
      {useAtomValue(audit.isFailingAtom, { store: rootStateStore }) && (
        <Alert variant="error" role="alert" br={0}>
          <Alert.Icon />
          <Alert.Text>{LL.questionnaire.error.notSavedLocally()}</Alert.Text>
        </Alert>
      )}
    </>
  );
}

/** Without a network the phone has the counts, and the person reads that. */
function useSaveAsDraft() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const audit = useStockAudit();
  const showPayoff = useShowPayoff(audit);
  // By default the query library pauses a mutation without a network. Then store() would not run
  // either, and the counts would not be written when it matters most.
  return useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed, errorAdvice: LL.errors.keptForLater },
    mutationFn: async () => {
      // Comes first, so the counts are kept on the phone even if the save below throws or is never
      // reached.
      await audit.store();
      if (connectivityStateRepository.getEnabledOfflineMode()) return LL.schedule.status.savedLocally();
      // A falsy answer becomes the title as it is, and onSuccess then calls showPayoff instead of
      // showing a toast.
      return (await audit.save()) && LL.questionnaire.syncSuccess.title();
    },
    onSuccess: (title) => (title ? toast.show(title, { preset: 'success' }) : showPayoff()),
  });
}

/** Gives what is read from the number of products that have been counted. */
function useFilled(read: (filled: number) => number): number {
  const { filledAtom } = useStockAudit();
  // Keeps its identity for as long as the atom is the same, so a new drawing brings no new
  // subscription.
  const follow = useCallback((notify: () => void) => rootStateStore.sub(filledAtom, notify), [filledAtom]);
  return useOutcome(follow, () => read(rootStateStore.get(filledAtom)));
}

/**
 * A component of its own for the exact number, so that InventoryProgress itself asks only for the
 * rounded percentage.
 */
const Filled = () => useFilled((filled) => filled);

/** Among many products, a count seldom moves the bar. */
function InventoryProgress() {
  const { LL } = useI18nContext();
  const total = useStockAudit().form.getValues().skuDetails.length;
  // With 400 products, 3 counted give 0.75 and 5 give 1.25, both rounded to 1, so the bar stays.
  // Without products the divisor is 1, which gives 0 and not NaN.
  const percentage = useFilled((filled) => Math.round((filled / (total || 1)) * 100));
  return (
    <YStack px="$tw4" pb="$tw2" gap="$tw1">
      <ProgressBar progress={percentage} textColor="$shade100" aria-label={LL.inventory.audit.skusFilled()} />
      <XStack jc="space-between">
        <Text caption>{LL.inventory.audit.skusFilled()}</Text>
        <Text caption bold>
          <Filled />/{total}
        </Text>
      </XStack>
    </YStack>
  );
}
