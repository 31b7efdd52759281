import { Image } from 'expo-image';
import { useEffect, useRef, useState } from 'react';
import {
  ActivityIndicator,
  Animated,
  type GestureResponderEvent,
  type LayoutChangeEvent,
  PanResponder,
  StyleSheet,
  View,
  type ViewProps,
} from 'react-native';

import { color, isWeb } from '@/ui';
import { touchSurface } from '@/ui/touch-surface';

import { LoadFailed } from './load-failed';

const MIN_SCALE = 0.5;
const MAX_SCALE = 5;
const TAPPED_SCALE = 3;
/** Milliseconds between two taps, and how far a finger may slip in one. */
const DOUBLE_TAP = 300;
const SLIP = 8;

interface Point {
  x: number;
  y: number;
}

/** How a picture lies in its frame: how large, and how far its middle is from that of the frame. */
export interface Zoom extends Point {
  scale: number;
}

export const unzoomed: Zoom = { scale: 1, x: 0, y: 0 };

const limit = (value: number, most: number) => Math.max(-most, Math.min(most, value));

/** What lies under `from` comes to lie under `to`, as far as the picture still fills the frame. Both are seen from its middle. */
export function zoomTo(
  zoom: Zoom,
  scale: number,
  from: Point,
  to: Point,
  frame: { width: number; height: number },
): Zoom {
  const next = Math.max(MIN_SCALE, Math.min(MAX_SCALE, scale));
  const growth = next / zoom.scale;
  const room = Math.max(0, next - 1) / 2;
  return {
    scale: next,
    x: limit(to.x - (from.x - zoom.x) * growth, frame.width * room),
    y: limit(to.y - (from.y - zoom.y) * growth, frame.height * room),
  };
}

/** Where the fingers are, and how far apart. */
function readTouches({ nativeEvent }: GestureResponderEvent) {
  const touches = nativeEvent.touches.length > 0 ? nativeEvent.touches : [nativeEvent];
  const [one = nativeEvent, other] = touches;
  return {
    count: Math.min(touches.length, 2),
    middle: other
      ? { x: (one.pageX + other.pageX) / 2, y: (one.pageY + other.pageY) / 2 }
      : { x: one.pageX, y: one.pageY },
    distance: other ? Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY) : 1,
  };
}

/** Two fingers zoom, one moves the picture, and two taps bring it close or back. A mouse has its wheel. */
function useZoom() {
  const frame = useRef({ middle: { x: 0, y: 0 }, width: 0, height: 0 });
  const view = useRef<View>(null);
  const [{ values, handlers, reset }] = useState(() => {
    const values = { scale: new Animated.Value(1), x: new Animated.Value(0), y: new Animated.Value(0) };
    let zoom = unzoomed;
    /** The touches and the zoom from which the present gesture goes on. */
    let start = { touches: { count: 0, middle: { x: 0, y: 0 }, distance: 1 }, zoom };
    let pressed = { at: 0, place: { x: 0, y: 0 } };
    let lastTap = 0;

    const seen = ({ x, y }: Point) => ({ x: x - frame.current.middle.x, y: y - frame.current.middle.y });
    const show = (next: Zoom) => {
      zoom = next;
      values.scale.setValue(next.scale);
      values.x.setValue(next.x);
      values.y.setValue(next.y);
    };
    const glide = (next: Zoom) => {
      zoom = next;
      const to = (value: Animated.Value, toValue: number) =>
        Animated.timing(value, { toValue, duration: 200, useNativeDriver: false });
      Animated.parallel([to(values.scale, next.scale), to(values.x, next.x), to(values.y, next.y)]).start();
    };

    const { panHandlers } = PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onMoveShouldSetPanResponder: () => true,
      onPanResponderGrant(event) {
        start = { touches: readTouches(event), zoom };
        pressed = { at: Date.now(), place: start.touches.middle };
      },
      onPanResponderMove(event) {
        const touches = readTouches(event);
        // A finger came or went.
        if (touches.count !== start.touches.count) start = { touches, zoom };
        const scale = start.zoom.scale * (touches.distance / start.touches.distance);
        show(zoomTo(start.zoom, scale, seen(start.touches.middle), seen(touches.middle), frame.current));
      },
      onPanResponderRelease(event, { dx, dy }) {
        const isTap = Math.hypot(dx, dy) < SLIP && Date.now() - pressed.at < DOUBLE_TAP;
        const isSecond = isTap && Date.now() - lastTap < DOUBLE_TAP;
        lastTap = isTap && !isSecond ? Date.now() : 0;
        if (!isSecond) return;
        const place = seen(pressed.place);
        glide(zoom.scale === 1 ? zoomTo(zoom, TAPPED_SCALE, place, place, frame.current) : unzoomed);
      },
    });
    const onWheel = ({ deltaY, pageX, pageY }: WheelEvent) => {
      const place = seen({ x: pageX, y: pageY });
      show(zoomTo(zoom, zoom.scale * 1.002 ** -deltaY, place, place, frame.current));
    };
    return {
      values,
      reset: () => show(unzoomed),
      handlers: { ...panHandlers, ...(isWeb && { onWheel }) } as ViewProps,
    };
  });

  const onLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    view.current?.measureInWindow((left, top) => {
      const { width, height } = layout;
      frame.current = { width, height, middle: { x: left + width / 2, y: top + height / 2 } };
    });
  };
  const transform = [{ translateX: values.x }, { translateY: values.y }, { scale: values.scale }];
  return { frameProps: { ref: view, onLayout, ...handlers }, transform, reset };
}

interface Props {
  uri: string;
  /** Shows until the picture is there. */
  placeholder?: string;
  label: string;
  /** Otherwise it is only there for the moment in which it will be. */
  isShown?: boolean;
  /** Whoever hears of it tells the person. */
  onLoadFailed?: () => void;
}

/** Milliseconds. One that comes sooner needs no sign of its coming. */
const NOTICED_WAIT = 500;

function Waiting() {
  const [isLong, setIsLong] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLong(true), NOTICED_WAIT);
    return () => clearTimeout(timer);
  }, []);
  return (
    isLong && (
      <View style={[StyleSheet.absoluteFill, styles.middle]}>
        <ActivityIndicator size="large" color={color.shade0} style={styles.waiting} />
      </View>
    )
  );
}

/** The picture itself, each try anew. */
function useLoad(isShown: boolean) {
  const [load, setLoad] = useState({ state: 'running', tries: 1 });
  const [wasShown, setWasShown] = useState(isShown);
  const retry = () => setLoad(({ tries }) => ({ state: 'running', tries: tries + 1 }));
  if (isShown !== wasShown) {
    setWasShown(isShown);
    // It was lost before anybody asked for it.
    if (load.state === 'failed') retry();
  }
  const end = (state: 'done' | 'failed') => () => setLoad(({ tries }) => ({ state, tries }));
  return { ...load, retry, onLoad: end('done'), onError: end('failed') };
}

/** A whole picture that can be looked at closely. It fills its parent. */
export function ZoomablePicture({ uri, placeholder, label, isShown = true, onLoadFailed }: Props) {
  const { frameProps, transform, reset } = useZoom();
  const { state, tries, retry, onLoad, onError } = useLoad(isShown);
  useEffect(() => {
    if (!isShown) reset();
  }, [isShown, reset]);
  return (
    <>
      <View
        {...frameProps}
        role="img"
        aria-label={label}
        aria-hidden={!isShown}
        pointerEvents={isShown ? 'auto' : 'none'}
        style={[StyleSheet.absoluteFill, styles.frame, touchSurface, !isShown && styles.hidden]}
      >
        <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, { transform }]}>
          {/* In a browser, the library's own placeholder stays for good. */}
          {placeholder && <Image source={placeholder} contentFit="contain" style={StyleSheet.absoluteFill} />}
          <Image
            key={tries}
            source={uri}
            contentFit="contain"
            style={StyleSheet.absoluteFill}
            onLoad={onLoad}
            onError={onLoadFailed ?? onError}
          />
        </Animated.View>
        {isShown && state === 'running' && <Waiting />}
      </View>
      {isShown && state === 'failed' && <LoadFailed onRetry={retry} />}
    </>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  hidden: { opacity: 0 },
  middle: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  // Seen on white pictures, too.
  waiting: { padding: 8, borderRadius: 40, backgroundColor: 'rgba(0, 0, 0, 0.45)' },
});
