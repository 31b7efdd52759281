import { Navigator, router as screens, Slot, Stack } from 'expo-router';
import { act, fireEvent, renderRouter, screen } from 'expo-router/testing-library';
import { createStore, Provider, useAtomValue } from 'jotai';
import { useState } from 'react';
import { Text } from 'react-native';

import { fetchScreen } from '@/platform/screen-scripts';
import { useIsInFront } from '@/platform/use-is-in-front';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';

import { awaitedScreenAtom, openScreen, returnTo } from './open-screen';
import { createParamAtom, screenParams, ScreenParamsAtomProvider, screenParamsAtom } from './screen-params';
import { useRouter } from './use-router';

jest.mock('@/platform/screen-scripts', () => ({ fetchScreen: jest.fn() }));

test.each<[string, Record<string, unknown>, Record<string, unknown>]>([
  ['numbers', { a: '12', b: '0012', c: '1e3', d: ' ', e: '12abc' }, { a: 12, b: 12, c: 1000, d: 0, e: '12abc' }],
  ['words', { a: 'true', b: 'True', c: 'null', d: 'NaN', e: '' }, { a: true, b: 'True', c: null, d: NaN }],
  [
    'lists',
    { a: 'a,b', b: '1,000', c: '[1,2]', d: ['1', '2'] },
    { a: ['a', 'b'], b: ['1', '000'], c: ['[1', '2]'], d: ['1', '2'] },
  ],
  ['records', { a: '{"a":1}', b: 'x,{y}' }, { a: { a: 1 }, b: 'x,{y}' }],
  [
    "the router's own keys",
    { screen: 'x', params: 'x', initial: 'true', path: '/x', a: 'undefined' },
    { a: undefined },
  ],
])('screenParamsAtom holds %s as values', (_, params, values) => {
  expect(screenParams(params)).toStrictEqual(values);
});

const { useParam } = createParamAtom();
const awkward = { search: '50%25 & more+', ids: ['a,b', 'c'], note: undefined, day: '2024-02-29' };

function Start() {
  const router = useRouter();
  const [open, setOpen] = useState(true);
  return (
    <>
      <Text onPress={() => router.push({ pathname: '/list', query: awkward })}>open</Text>
      <Text testID="left">{JSON.stringify(useAtomValue(screenParamsAtom))}</Text>
      {open && <Sheet onClose={() => setOpen(false)} />}
    </>
  );
}

function Sheet({ onClose }: { onClose: () => void }) {
  const router = useRouter();
  const pushAndClose = () => {
    router.push('/list');
    onClose();
  };
  return <Text onPress={pushAndClose}>push and close</Text>;
}

function List() {
  const router = useRouter();
  const [search, setSearch] = useParam<string>('search', { initial: 'nothing' });
  return (
    <>
      <Text testID="query">{JSON.stringify(router.query)}</Text>
      <Text testID="cell">{JSON.stringify(useAtomValue(screenParamsAtom))}</Text>
      <Text onPress={() => setSearch('100%')}>{search}</Text>
      <Text onPress={() => setSearch(undefined)}>clear</Text>
      <Text onPress={router.pop}>pop</Text>
      <Text onPress={router.back}>back</Text>
    </>
  );
}

function Layout() {
  return (
    <Provider store={createStore()}>
      <Stack />
      <ScreenParamsAtomProvider />
    </Provider>
  );
}

const Area = () => (
  <Navigator>
    <Slot />
  </Navigator>
);

const settle = () => act(async () => jest.advanceTimersByTime(50));

test('what a screen is given in its address comes back as it was, and can be changed in place', async () => {
  const router = renderRouter({ _layout: Layout, index: Start, list: List }, { initialUrl: '/' });
  fireEvent.press(screen.getByText('open'));
  expect(router.getPathname()).toBe('/');
  await settle();
  expect(router.getPathname()).toBe('/list');
  expect(JSON.parse(screen.getByTestId('query').props.children)).toEqual(JSON.parse(JSON.stringify(awkward)));
  expect(JSON.parse(screen.getByTestId('cell').props.children).ids).toEqual(['a,b', 'c']);

  fireEvent.press(screen.getByText(awkward.search));
  await settle();
  fireEvent.press(screen.getByText('100%'));
  fireEvent.press(screen.getByText('clear'));
  await settle();
  expect(screen.getByText('nothing')).toBeTruthy();

  fireEvent.press(screen.getByText('pop'));
  await settle();
  expect(router.getPathname()).toBe('/');
  // A screen without parameters leaves those of the one before.
  expect(JSON.parse(screen.getByTestId('left').props.children).ids).toEqual(['a,b', 'c']);
});

test.each([
  ['that is there', undefined],
  ['that is still on its way', Promise.resolve()],
])('a second press opens no second screen beside the one %s', async (_, fetching) => {
  jest.mocked(fetchScreen).mockReturnValue(fetching);
  const router = renderRouter({ _layout: Layout, index: Start, list: List }, { initialUrl: '/' });
  const open = screen.getByText('open');
  fireEvent.press(open);
  if (!fetching) await settle();
  fireEvent.press(open);
  await settle();
  expect(router.getPathname()).toBe('/list');
  act(() => screens.back());
  await settle();
  expect(router.getPathname()).toBe('/');
  jest.mocked(fetchScreen).mockReset();
});

test('a push from a component that goes in the same turn is dropped', async () => {
  const router = renderRouter({ _layout: Layout, index: Start, list: List }, { initialUrl: '/' });
  fireEvent.press(screen.getByText('push and close'));
  await settle();
  expect(router.getPathname()).toBe('/');
});

test('a screen that was opened by its address leads back to the home page', async () => {
  const routes = { _layout: Layout, list: List, 'home/home-page': Start };
  const router = renderRouter(routes, { initialUrl: '/list' });
  fireEvent.press(screen.getByText('back'));
  await settle();
  expect(router.getPathname()).toBe('/home/home-page');
});

test('the way home closes all screens outside, also when none of them was opened from there', async () => {
  const Report = () => <Text onPress={() => screens.push('/review')}>review</Text>;
  const Review = () => {
    const { push } = useRouter();
    return <Text onPress={() => push('/home/schedule')}>end</Text>;
  };
  const Home = () => <Text onPress={() => screens.push('/report')}>report</Text>;
  const routes = { _layout: Layout, 'home/_layout': Area, 'home/schedule': Home, report: Report, review: Review };
  const router = renderRouter(routes, { initialUrl: '/report' });
  for (const press of ['review', 'end', 'report', 'review', 'end']) {
    fireEvent.press(screen.getByText(press));
    await settle();
  }
  expect(router.getPathname()).toBe('/home/schedule');
  expect(screens.canDismiss()).toBe(false);
});

test.each<[string, () => void, string, string]>([
  ['one beneath', () => returnTo('/report?id=2'), '/report?id=2', '/home/schedule?day=1'],
  ['the one that home shows', () => returnTo('/home/schedule'), '/home/schedule?day=1', '/home/schedule?day=1'],
  ['another one of home', () => returnTo('/home/list'), '/home/list', '/home/schedule?day=1'],
  ['one that is not open', () => returnTo('/list'), '/list', '/report?id=1'],
  ['one that is not open, over this one', () => returnTo('/list', 'push'), '/list', '/review'],
])('code outside components leads back to %s', async (_, press, shown, before) => {
  const Empty = () => null;
  const home = { 'home/_layout': Area, 'home/schedule': Empty, 'home/list': Empty };
  const routes = { _layout: Layout, ...home, report: Empty, review: Empty, list: Empty };
  const router = renderRouter(routes, { initialUrl: '/home/schedule?day=1' });
  for (const step of [() => openScreen('/report?id=1'), () => openScreen('/review'), press]) {
    act(step);
    await settle();
  }
  expect(router.getPathnameWithParams()).toBe(shown);
  act(() => void (screens.canGoBack() && screens.back()));
  await settle();
  expect(router.getPathnameWithParams()).toBe(before);
});

test('the old screen stays until the next ones can be drawn, and those open in their order', async () => {
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  jest.mocked(fetchScreen).mockImplementation((path) => (path === '/there' ? undefined : arrival));
  const Empty = () => null;
  const routes = { _layout: Layout, index: Start, report: Empty, there: Empty };
  const router = renderRouter(routes, { initialUrl: '/' });
  openScreen('/report?id=1');
  openScreen('/there');
  await settle();
  expect([router.getPathname(), rootStateStore.get(awaitedScreenAtom)]).toEqual(['/', { state: 'coming' }]);

  arrive();
  await settle();
  expect([router.getPathname(), rootStateStore.get(awaitedScreenAtom)]).toEqual(['/there', undefined]);
  act(() => screens.back());
  await settle();
  expect(router.getPathname()).toBe('/report');
  jest.mocked(fetchScreen).mockReset();
});

test.each<[string, () => Promise<unknown>]>([
  ['fails to come', () => Promise.reject(new Error('No network'))],
  ['never comes', () => new Promise(() => undefined)],
])('a screen that %s leaves the old one in place, and opens when it can be had', async (_, fetching) => {
  const report = jest.spyOn(observabilitySentry, 'logError').mockReset();
  jest.mocked(fetchScreen).mockImplementation(fetching);
  const router = renderRouter({ _layout: Layout, index: Start, list: List }, { initialUrl: '/' });
  openScreen('/list');
  await act(async () => jest.advanceTimersByTimeAsync(10_000));
  const awaited = rootStateStore.get(awaitedScreenAtom);
  expect([router.getPathname(), awaited?.state]).toEqual(['/', 'missing']);
  expect(report).toHaveBeenCalledTimes(1);

  jest.mocked(fetchScreen).mockReset();
  act(() => awaited?.state === 'missing' && awaited.retry());
  await settle();
  expect([router.getPathname(), rootStateStore.get(awaitedScreenAtom)]).toEqual(['/list', undefined]);
});

test('a screen of an area with its own frame knows whether it is in front', async () => {
  const Inside = () => <Text testID="focus">{String(useIsInFront())}</Text>;
  const isInFront = () => screen.getByTestId('focus', { includeHiddenElements: true }).props.children;
  renderRouter({ _layout: Layout, 'area/_layout': Area, 'area/index': Inside, list: List }, { initialUrl: '/area' });
  expect(isInFront()).toBe('true');
  act(() => screens.push('/list' as never));
  await settle();
  expect(isInFront()).toBe('false');
  act(() => screens.back());
  await settle();
  expect(isInFront()).toBe('true');
});
