/*
 * Turns the product query, the search text and the audit's places into one flat array of category
 * and product rows, and draws it as a virtual list with sticky categories. One atom holds the key
 * of the open card; a press writes it, and so does a product sought through the root store. A
 * press works in two steps: press notes where the card stood before it grew, and reveal corrects
 * the scroll position once the list has laid out the new height. When there are no rows, notice
 * tells why in place of the list.
 */
import { type FlashListRef } from '@shopify/flash-list';
import { atom, useAtom, useStore } from 'jotai';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import ShoppingCart from 'lucide-react-native/icons/shopping-cart';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { KeyboardAvoidingView, Platform, Text, View } from 'react-native';

import { productListQuery, stockReportQuery } from '@/audits/stock/inventory-queries';
import { type SKUCategory, type SKUCompact } from '@/audits/stock/inventory-repository';
import { dayjs } from '@/domain/dates';
import { ListRest } from '@/features/filtering/list-rest';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsInFront } from '@/platform/use-is-in-front';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Alert, Button, color, ListFailedItem, SearchBar, Spinner, Text as KitText, VirtualList, YStack } from '@/ui';

import { look } from './look';
import { InventoryCategoryCard } from './product-card';
import { useFoundRows } from './use-found-rows';

/** A category stays above its products, and the button that leads to the review lies over the end of the list. */
const COVERED = { top: 45, bottom: 84 };

/**
 * Both kinds share one array, so the index of a row is also what the list scrolls to and measures
 * by. A product's place says where the audit has it, while number counts from 1 within its
 * category.
 */
type Row =
  | { kind: 'category'; key: string; title: string; count: number }
  | { kind: 'product'; key: string; product: SKUCompact; place: number; number: number };

/** Products that came into the schedule after the check-in aren't in the audit: nobody could count them here. */
const rowsOf = (categories: SKUCategory[], placeOf: (productID: string) => number | undefined) =>
  categories.flatMap(({ category, skus }, categoryNumber): Row[] => {
    const products = skus.flatMap((product): Extract<Row, { kind: 'product' }>[] => {
      const place = placeOf(product._id);
      // The comparison is with undefined because place 0 is a valid place and has to stay.
      return place === undefined ? [] : [{ kind: 'product', key: product._id, product, place, number: 0 }];
    });
    // Numbers are given after products without a place have dropped out, so they have no gaps: of
    // three products whose second has no place, the others get 1 and 2.
    products.forEach((row, index) => (row.number = index + 1));
    if (products.length === 0) return [];
    // The position in front keeps two categories of the same name apart, such as "0 Dairy" and "3
    // Dairy". The list needs distinct keys.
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
  // Made once per mounted list; the empty text means that no card is open. This component reads
  // and writes it through the store and doesn't subscribe, so opening a card doesn't by itself
  // render the whole list again.
  const [openAtom] = useState(() => atom(''));
  // Has to stay the same function while the audit does: useFoundRows restarts its timer when it
  // changes, and drops rows that another one made.
  const toRows = useCallback((categories: SKUCategory[]) => rowsOf(categories, audit.placeOf), [audit]);
  const rows = useFoundRows(query.data, search, toRows);
  // Positions of the categories among all rows, which is what the sticky headers need. A category
  // with two products and then another category give [0, 3].
  const categoryRows = useMemo(
    () => rows.flatMap(({ kind }, position) => (kind === 'category' ? [position] : [])),
    [rows],
  );

  const list = useRef<FlashListRef<Row>>(null);
  const store = useStore();

  // Lets press read the current text without depending on it, so the cards keep the same callback
  // while somebody types.
  const present = useRef(search);
  present.current = search;
  /** The text for which a product was opened last. Nobody is led away from there. */
  const openedFor = useRef('');
  useEffect(() => {
    // Runs when the text changes and again when its rows arrive. If a card was opened for "mil",
    // new rows for "mil" leave the list where it is, but "milk" takes it to the top again.
    if (!search || openedFor.current === search) return;
    // The list has just moved to a row that was in view before, and what was found best may lie above that.
    const frame = requestAnimationFrame(() => list.current?.scrollToOffset({ offset: 0, animated: false }));
    return () => cancelAnimationFrame(frame);
  }, [search, rows]);

  const [sought, setSought] = useAtom(audit.soughtProductAtom, { store: rootStateStore });
  const isInFront = useIsInFront();
  useEffect(() => {
    // While another screen is in front, the request stays in the atom and is carried out when this
    // one comes back.
    if (!sought || !isInFront) return;
    // Its row may be hidden: without the search, the rows come anew.
    if (search) return setSearch('');
    const index = rows.findIndex(({ key }) => key === sought);
    // The request is kept here too, so a product whose rows are still loading is found when the
    // rows change.
    if (index < 0) return;
    // The card is opened and the request cleared before the scrolling starts. Otherwise a later
    // change of the rows would lead back to this product.
    store.set(openAtom, sought);
    setSought('');
    const show = () => list.current?.scrollToIndex({ index, viewOffset: -COVERED.top });
    // A card that closes above it moves it once more.
    void show()?.then(show);
  }, [sought, isInFront, search, rows, openAtom, store, setSought]);

  /** The row whose card a press has opened, until the list knows its new height. */
  const opening = useRef<{ row: number; height: number; top: number; isMoving: boolean }>(undefined);
  // Depends only on the atom and the store. The rows come from the list's own props, so the row
  // number is looked up in the array that the list was last given.
  const press = useCallback(
    (row: number) => {
      const shown = list.current;
      const pressed = shown?.props.data?.[row];
      if (!shown || !pressed) return;
      const openID = store.get(openAtom);
      const isClosing = openID === pressed.key;
      store.set(openAtom, isClosing ? '' : pressed.key);
      openedFor.current = present.current;
      // Measured now, while the layout still has the card at its closed height; reveal compares
      // the new height with this one.
      const layout = shown.getLayout(row);
      // A note left by an earlier press is dropped even if this press only closes a card, or
      // reveal would act on the wrong row.
      opening.current = undefined;
      if (isClosing || !layout) return;
      // The list itself holds what is in view when a card above all of it closes.
      const above = shown.props.data!.slice(Math.max(0, shown.getFirstVisibleIndex()), row);
      // True if the card that is about to close lies between the first visible row and the pressed
      // one. With row 4 the first in view and row 9 pressed, rows 4 to 8 are looked at.
      const isMoving = above.some(({ key }) => key === openID);
      // Distance of the row from the upper edge of the list's window: y 900, plus 40 for the
      // header, minus 700 scrolled, gives 240.
      const top = layout.y + shown.getFirstItemOffset() - shown.getAbsoluteLastScrollOffset();
      opening.current = { row, height: layout.height, top, isMoving };
    },
    [openAtom, store],
  );

  /** The card that was pressed stays under the finger when another one closes above it, and no part of it lies hidden. */
  const reveal = () => {
    const shown = list.current;
    const layout = opening.current && shown?.getLayout(opening.current.row);
    // Called after each layout the list commits. Until the pressed row has a new height the note
    // is kept, so commits in between do no harm to it.
    if (!shown || !opening.current || !layout || layout.height === opening.current.height) return;
    const { top, isMoving } = opening.current;
    // Cleared before scrolling, since scrolling can bring further commits that would come through
    // here again.
    opening.current = undefined;
    const start = layout.y + shown.getFirstItemOffset();
    // If a card above shrank by 200, the row from the example in press now starts at 740 instead
    // of 940. Scrolling to 740 - 240 = 500 puts it back at the same height on the screen.
    const offset = isMoving ? Math.max(0, start - top) : shown.getAbsoluteLastScrollOffset();
    if (isMoving) shown.scrollToOffset({ offset, animated: false });
    // Uses the offset just asked for, not the one the list reports. With a window of 800 and an
    // offset of 500, the free part runs from 545 to 1216, so a card from 740 to 1040 needs no
    // further move.
    const isHidden = start + layout.height > offset + shown.getWindowSize().height - COVERED.bottom;
    if (isHidden || start < offset + COVERED.top) {
      // Aligns the top of the card with the lower edge of the sticky category, so a card too tall
      // for the window shows its beginning.
      shown.scrollToOffset({ offset: start - COVERED.top, animated: true });
    }
  };

  const refresh = () => {
    // A staleTime of 0 asks the server even if the cached report still counts as fresh. Its
    // failure is swallowed here; the messages on this screen follow the product query alone.
    void queryClient.fetchQuery({ ...stockReportQuery(audit.id), staleTime: 0 }).catch(() => undefined);
    return query.refetch();
  };
  // Tells a pull from other fetches: a pull shows the list's own refresh indicator, the others
  // show the spinner in the footer.
  const [isPulled, setIsPulled] = useState(false);
  const pullDown = async () => {
    setIsPulled(true);
    await refresh();
    setIsPulled(false);
  };

  // The order matters: failure and offline are told before the spinner, and the empty message is
  // left for when nothing is being fetched.
  const notice = () => {
    if (state === 'failed') return <ListFailedItem onRetry={refresh} />;
    if (state === 'offline') return <KitText ta="center">{LL.home.home.offline.youAreOfflineDescription()}</KitText>;
    if (state === 'loading' || query.isFetching) {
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

  // A failed refetch still has the earlier products, so it gets an alert above them. The alert
  // hides while a new attempt runs.
  return (
    <>
      <View style={look.search}>
        <SearchBar search={search} onSearch={setSearch} placeholder={texts.audit.skuSearch()} />
      </View>
      {query.isRefetchError && !query.isFetching && (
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
          <ListRest>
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
                    onPress={press}
                  />
                )
              }
              ListHeaderComponent={
                updatedAt ? (
                  <Text style={[look.bold, look.updated]}>
                    {texts.audit.beforeAuditValueUpdatedOn()} {dayjs(updatedAt).format('DD MMM YYYY HH:mm')}
                  </Text>
                ) : null
              }
              ListFooterComponent={
                query.isFetching && !isPulled ? (
                  <YStack ai="center" gap="$tw2" py="$tw4">
                    <Spinner color="$primary" />
                    <KitText>{texts.generic.loader.moreItems()}</KitText>
                  </YStack>
                ) : null
              }
              contentContainerStyle={look.list}
              onCommitLayoutEffect={reveal}
              automaticallyAdjustKeyboardInsets
              keyboardShouldPersistTaps="handled"
              refreshing={isPulled && query.isFetching}
              onRefresh={() => void pullDown()}
            />
          </ListRest>
        </KeyboardAvoidingView>
      )}
    </>
  );
}
