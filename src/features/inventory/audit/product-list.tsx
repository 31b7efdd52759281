import { type FlashListRef } from '@shopify/flash-list';
import { useQuery } from '@tanstack/react-query';
import { atom, useAtom, useSetAtom } from 'jotai';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import ShoppingCart from 'lucide-react-native/icons/shopping-cart';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { KeyboardAvoidingView, Platform, Text, View } from 'react-native';

import { productListQuery, stockReportQuery } from '@/audits/stock/inventory-queries';
import { type SKUCategory, type SKUCompact } from '@/audits/stock/inventory-repository';
import { dayjs } from '@/domain/dates';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsFocused } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Alert, Button, color, ListFailedItem, SearchBar, Spinner, Text as KitText, VirtualList, YStack } from '@/ui';

import { look } from './look';
import { InventoryCategoryCard } from './product-card';
import { useFoundProducts } from './use-found-products';

/** A category stays above its products, and the button that leads to the review lies over the end of the list. */
const COVERED = { top: 45, bottom: 84 };

type Row =
  | { kind: 'category'; key: string; title: string; count: number }
  | { kind: 'product'; key: string; product: SKUCompact; place: number; number: number };

/** Products that came into the schedule after the check-in aren't in the audit: nobody could count them here. */
const rowsOf = (categories: SKUCategory[], placeOf: (productID: string) => number | undefined) =>
  categories.flatMap(({ category, skus }, categoryNumber): Row[] => {
    const products = skus.flatMap((product): Extract<Row, { kind: 'product' }>[] => {
      const place = placeOf(product._id);
      return place === undefined ? [] : [{ kind: 'product', key: product._id, product, place, number: 0 }];
    });
    products.forEach((row, index) => (row.number = index + 1));
    if (products.length === 0) return [];
    const key = `${categoryNumber} ${category}`;
    return [{ kind: 'category', key, title: category, count: products.length }, ...products];
  });

/** The products by category, below the field that finds them. */
export function InventoryCategoryList() {
  const { LL } = useI18nContext();
  const texts = LL.inventory;
  const audit = useStockAudit();
  const { siteID, scheduleID, updatedAt } = audit.report;
  const query = useQuery(productListQuery(siteID, scheduleID));
  const state = useListState(query);
  const [search, setSearch] = useState('');
  const [openAtom] = useState(() => atom(''));
  const categories = useFoundProducts(query.data, search);
  const rows = useMemo(() => rowsOf(categories ?? [], audit.placeOf), [categories, audit]);
  const categoryRows = useMemo(
    () => rows.flatMap(({ kind }, position) => (kind === 'category' ? [position] : [])),
    [rows],
  );

  const list = useRef<FlashListRef<Row>>(null);
  const open = useSetAtom(openAtom);

  const present = useRef(search);
  present.current = search;
  /** The text for which a product was opened last. Nobody is led away from there. */
  const openedFor = useRef('');
  useEffect(() => {
    if (!search || openedFor.current === search) return;
    // The list has just moved to a row that was in view before, and what was found best may lie above that.
    const frame = requestAnimationFrame(() => list.current?.scrollToOffset({ offset: 0, animated: false }));
    return () => cancelAnimationFrame(frame);
  }, [search, categories]);

  const [sought, setSought] = useAtom(audit.soughtProductAtom, { store: rootStateStore });
  const isInFront = useIsFocused();
  useEffect(() => {
    if (!sought || !isInFront) return;
    // Its row may be hidden: without the search, the rows come anew.
    if (search) return setSearch('');
    const index = rows.findIndex(({ key }) => key === sought);
    if (index < 0) return;
    open(sought);
    setSought('');
    void list.current?.scrollToIndex({ index, viewOffset: -COVERED.top });
  }, [sought, isInFront, search, rows, open, setSought]);

  /** What a press has opened must not lie where nobody sees it. */
  const reveal = useCallback((row: number, height: number) => {
    openedFor.current = present.current;
    const layout = list.current?.getLayout(row);
    if (!list.current || !layout) return;
    const top = layout.y + list.current.getFirstItemOffset();
    const end = list.current.getAbsoluteLastScrollOffset() + list.current.getWindowSize().height - COVERED.bottom;
    if (top + height > end) list.current.scrollToOffset({ offset: top - COVERED.top, animated: true });
  }, []);

  const refresh = () => {
    void query.refetch();
    void queryClient.fetchQuery({ ...stockReportQuery(audit.id), staleTime: 0 }).catch(() => undefined);
  };

  const notice = () => {
    if (state === 'failed') return <ListFailedItem onRetry={refresh} />;
    if (state === 'offline') return <KitText ta="center">{LL.home.home.offline.youAreOfflineDescription()}</KitText>;
    if (state === 'loading') {
      return (
        <YStack ai="center" gap="$tw3">
          <Spinner size="large" />
          <KitText>{texts.generic.loader.inventory()}</KitText>
        </YStack>
      );
    }
    const { noInventoryItems, noScheduleItems } = texts.generic.empty;
    return (
      <YStack ai="center" gap="$tw3">
        <ShoppingCart size={48} color={color.neutralGray400} />
        <KitText bold>{noInventoryItems()}</KitText>
        <KitText gray ta="center">
          {noScheduleItems()}
        </KitText>
        <Button variant="outlined" icon={<RefreshCw size={16} color={color.primary} />} onPress={refresh}>
          {LL.common.refresh()}
        </Button>
      </YStack>
    );
  };

  return (
    <>
      <View style={look.search}>
        <SearchBar search={search} onSearch={setSearch} placeholder={texts.audit.skuSearch()} />
      </View>
      {query.isRefetchError && (
        <Alert variant="error" role="alert" mx="$tw4" mb="$tw2" ai="center">
          <Alert.Icon />
          <Alert.Text>{texts.generic.error.failedRefresh()}</Alert.Text>
          <Button variant="link" p={0} hitSlop={12} onPress={refresh}>
            {LL.common.retry()}
          </Button>
        </Alert>
      )}
      {rows.length === 0 ? (
        <YStack f={1} jc="center" p="$tw6">
          {notice()}
        </YStack>
      ) : (
        <KeyboardAvoidingView enabled={Platform.OS === 'android'} behavior="height" style={look.fill}>
          <VirtualList
            ref={list}
            data={rows}
            keyExtractor={({ key }) => key}
            getItemType={({ kind }) => kind}
            stickyHeaderIndices={categoryRows}
            renderItem={({ item, index }) =>
              item.kind === 'category' ? (
                <View style={look.category}>
                  <Text style={[look.bold, look.grow]}>{item.title}</Text>
                  <View style={look.chip}>
                    <Text style={look.caption}>
                      {item.count} {texts.audit.items()}
                    </Text>
                  </View>
                </View>
              ) : (
                <InventoryCategoryCard
                  product={item.product}
                  place={item.place}
                  number={item.number}
                  openAtom={openAtom}
                  row={index}
                  onOpened={reveal}
                />
              )
            }
            ListHeaderComponent={
              <Text style={[look.bold, look.updated]}>
                {texts.audit.beforeAuditValueUpdatedOn()} {dayjs(updatedAt).format('DD MMM YYYY HH:mm')}
              </Text>
            }
            contentContainerStyle={look.list}
            automaticallyAdjustKeyboardInsets
            keyboardShouldPersistTaps="handled"
            refreshing={query.isRefetching}
            onRefresh={refresh}
          />
        </KeyboardAvoidingView>
      )}
    </>
  );
}
