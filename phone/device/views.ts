/*
 * Lays out the views of each root, keeps for each tag its box and the state that props lack, and
 * sends the events a phone would send. A commit stores the tree and marks the layout stale; the
 * first question for a box, or the report queued through `tasks`, then runs `measure`, which
 * places the views one by one. Placing notes what has moved and queues events for views seen for
 * the first time. Events go through `tell`, which does nothing until `onEvent` sets a listener.
 * State is keyed by tag, so it outlives the view object of a single commit.
 */
import { type Yoga } from 'yoga-layout/load';

import { type Platform } from '../../scripts/phone-build';
import { type Files } from './files';
import { type Fonts } from './fonts';
import { createLayout } from './layout';
import { type Hardware } from './phone';
import { type Tasks } from './tasks';
import { type Box, type Props, type View } from './view';

interface Surroundings {
  yoga: Yoga;
  platform: Platform;
  hardware: Hardware;
  fonts: Fonts;
  tasks: Tasks;
  files: Files;
}

type Tell = (view: View, event: string, payload: Props) => void;

const nowhere: Box = { x: 0, y: 0, width: 0, height: 0, pageX: 0, pageY: 0 };
/**
 * Without an earlier box the answer is false, so a first layout counts as a change. The page
 * position is left out, since `topLayout` does not report it.
 */
const isSameBox = (one: Box | undefined, other: Box) =>
  (['x', 'y', 'width', 'height'] as const).every((side) => one?.[side] === other[side]);

const holds = (view: View, tag: number): boolean =>
  view.tag === tag || view.children.some((child) => holds(child, tag));

/** The native side of the views: lays out what React commits, and tells each view what a phone tells it. */
export function createViews({ yoga, platform, hardware, fonts, tasks, files }: Surroundings) {
  const { width, height, insets } = hardware;
  const layOut = createLayout(yoga, hardware, fonts);
  const roots = new Map<number, View[]>();
  const shown = new Map<number, View>();
  const boxes = new Map<number, Box>();
  /** What views know beside their props: typed text, and positions that animations set without React. */
  const own = new Map<number, Props>();
  const moved = new Set<number>();
  /** What cameras and pictures have told that they show. */
  const displayed = new Map<number, string>();
  let isStale = false;
  let isReportDue = false;
  let commitCount = 0;
  let focused: View | undefined;
  let tell: Tell = () => undefined;

  // Falls back on the given view when the last layout did not hold its tag, so a late event still
  // has a target.
  const newest = (view: View) => shown.get(view.tag) ?? view;
  const ownOf = (view: View) => own.get(view.tag) ?? {};

  /** Tells once of each thing that a view shows. */
  function display(view: View, what: string, event: string, payload: Props = {}) {
    // Just the last thing is remembered: a picture that goes from A to B and back to A is told
    // three times.
    if (displayed.get(view.tag) === what) return;
    displayed.set(view.tag, what);
    tasks.soon(() => tell(newest(view), event, payload));
  }

  function tellWhatShows(view: View) {
    const { facing, source, src } = view.props;
    // An iPhone's camera is ready once, Android's each time that it looks elsewhere (CameraView.swift, ExpoCameraView.kt).
    if (view.name.endsWith('_ExpoCamera')) {
      display(view, platform === 'android' ? facing : 'a camera', 'topCameraReady');
    }
    const [address] = [source, src].flat().map((one) => one?.uri);
    if (view.name !== 'RCTImageView' || !address?.startsWith('file:')) return;
    if (files.isFile(address)) display(view, address, 'topLoad', { source: { uri: address, width: 800, height: 600 } });
    else display(view, address, 'topError', { error: `There is no ${address}` });
  }

  function place(view: View, box: Box) {
    const isNew = !boxes.has(view.tag);
    // Has to compare before the new box is stored below.
    if (view.props.onLayout && !isSameBox(boxes.get(view.tag), box)) moved.add(view.tag);
    shown.set(view.tag, view);
    boxes.set(view.tag, box);
    tellWhatShows(view);
    // Boxes stay when a view goes, so what follows happens once per tag, even if the view comes
    // back.
    if (!isNew) return;
    if (view.props.autoFocus) tasks.soon(() => focus(view));
    if (view.name === 'RNCSafeAreaProvider') {
      tasks.soon(() => tell(view, 'topInsetsChange', { insets, frame: { x: 0, y: 0, width, height } }));
    }
    if (view.name === 'RNSScreen') {
      tasks.soon(() => ['topWillAppear', 'topAppear'].forEach((event) => tell(view, event, {})));
    }
  }

  function measure() {
    if (!isStale) return;
    isStale = false;
    // Views that are gone drop out here, while their boxes and own state stay.
    shown.clear();
    for (const children of roots.values()) {
      for (const placed of layOut({ tag: 0, name: 'Window', props: {}, children })) place(...placed);
    }
  }

  function reportLayout() {
    // Reset before the listeners run, so that a commit made by one of them queues another report.
    isReportDue = false;
    measure();
    // Copied and emptied first: a listener may commit and ask for a box, and what moves then
    // belongs to the next report.
    const tags = [...moved];
    moved.clear();
    for (const tag of tags) {
      const view = shown.get(tag);
      const { x, y, width, height } = boxes.get(tag) ?? nowhere;
      if (view) tell(view, 'topLayout', { target: tag, layout: { x, y, width, height } });
    }
  }

  function blur() {
    const view = focused;
    // Cleared before the events, so that a listener that moves the focus does not blur this view
    // twice.
    focused = undefined;
    if (!view) return;
    tell(newest(view), 'topBlur', { target: view.tag });
    tell(newest(view), 'topEndEditing', { target: view.tag, text: ownOf(view).text ?? '' });
  }

  function focus(view: View) {
    if (focused?.tag === view.tag) return;
    blur();
    focused = view;
    tell(newest(view), 'topFocus', { target: view.tag });
  }

  /**
   * An iPhone's scroll view, where the app wants it, leaves room for the keyboard and scrolls to the field that has the
   * focus (RCTScrollViewComponentView.mm).
   */
  function giveWay(keyboardTop: number) {
    measure();
    for (const [tag, view] of shown) {
      if (!view.props.automaticallyAdjustKeyboardInsets) continue;
      const { pageY, height } = boxes.get(tag) ?? nowhere;
      const field = focused && holds(view, focused.tag) ? boxes.get(focused.tag) : undefined;
      // With the view from 100 to 800 and the keyboard at 500, 300 are covered. A field from 600
      // to 640 in it then needs 140 of scrolling; without a focused field inside, it goes back to
      // 0.
      own.set(tag, {
        ...own.get(tag),
        covered: Math.max(0, pageY + height - keyboardTop),
        scrolled: Math.max(0, field ? field.pageY + field.height - keyboardTop : 0),
      });
    }
  }

  return {
    roots,
    giveWay,
    newest,
    focus,
    ownOf,
    setOwn: (view: View, props: Props) => void own.set(view.tag, { ...own.get(view.tag), ...props }),
    /** The layout is there as soon as anybody asks, but views hear of it later. */
    boxOf(view: View) {
      measure();
      return boxes.get(view.tag) ?? nowhere;
    },
    isShown: (view: View) => shown.has(view.tag),
    // Looks `tell` up at each call; handing out the variable itself would keep the listener of
    // this moment.
    tell: (...event: Parameters<Tell>) => tell(...event),
    onEvent: (listener: Tell) => void (tell = listener),
    commitCount: () => commitCount,
    commit(root: number, views: View[]) {
      roots.set(root, views);
      commitCount++;
      isStale = true;
      // Commits that come before the queued report share it.
      if (isReportDue) return;
      isReportDue = true;
      tasks.soon(reportLayout);
    },
    command(view: View, name: string, values: unknown[]) {
      if (name === 'focus') tasks.soon(() => focus(view));
      // Asked when the task runs, as the focus may have gone elsewhere by then.
      if (name === 'blur') tasks.soon(() => focused?.tag === view.tag && blur());
      if (name === 'scrollToEnd') {
        measure();
        const [{ height }, content] = [boxes.get(view.tag) ?? nowhere, newest(view).children.at(-1)];
        // Content of 1200 in a view of 600, with 200 covered by the keyboard, scrolls by 800.
        const hidden = (boxes.get(content?.tag ?? 0) ?? nowhere).height - height + (ownOf(view).covered ?? 0);
        own.set(view.tag, { ...ownOf(view), scrolled: Math.max(0, hidden) });
      }
      // An empty text replaces what was typed; null leaves it.
      if (name === 'setTextAndSelection' && values[1] != null) {
        own.set(view.tag, { ...ownOf(view), text: values[1] });
      }
    },
  };
}

export type Views = ReturnType<typeof createViews>;
