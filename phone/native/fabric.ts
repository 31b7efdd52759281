import { type Props, type View } from '../device/view';
import { device } from './device';
import { run, world } from './engine';
import { attempt, nothing, own } from './native-code';
import { provide } from './react-native';

/** The tree of views that React makes (UIManagerBinding.cpp). */
const { views } = device;
const boxOf = (view: View) => attempt(() => views.boxOf(view));
let handleEvent: (instance: unknown, type: string, payload: Props) => void;
let priority = 0;

type Done = (...measures: number[]) => void;

/** A prop that React sets to null is gone. */
const change = (props: Props, changes: Props | null): Props =>
  Object.fromEntries(Object.entries({ ...props, ...changes }).filter(([, value]) => value !== null));
const copy = (view: View, { props, children = view.children }: { props?: Props | null; children?: View[] } = {}) => ({
  ...view,
  props: props ? change(view.props, props) : view.props,
  children: [...children],
});

const measuring = {
  measure(view: View, done: Done) {
    const { x, y, width, height, pageX, pageY } = boxOf(view);
    run(() => done(x, y, width, height, pageX, pageY));
  },
  measureInWindow(view: View, done: Done) {
    const { pageX, pageY, width, height } = boxOf(view);
    run(() => done(pageX, pageY, width, height));
  },
  measureLayout(view: View, relativeTo: View, fail: () => void, done: Done) {
    const [box, other] = [boxOf(view), boxOf(relativeTo)];
    run(() => done(box.pageX - other.pageX, box.pageY - other.pageY, box.width, box.height));
  },
  setNativeProps: (view: View, props: Props) => views.setOwn(view, props),
};

world.nativeFabricUIManager = {
  createNode: (tag: number, name: string, root: number, props: Props, instance: unknown): View => ({
    tag,
    name,
    instance,
    props: change({}, props),
    children: [],
  }),
  cloneNode: (view: View) => copy(view),
  cloneNodeWithNewChildren: (view: View, children: View[] = []) => copy(view, { children }),
  cloneNodeWithNewProps: (view: View, props: Props) => copy(view, { props }),
  // With two values the copy has no children.
  cloneNodeWithNewChildrenAndProps: (view: View, ...changes: [View[], Props] | [Props]) =>
    changes.length === 2
      ? copy(view, { children: changes[0], props: changes[1] })
      : copy(view, { children: [], props: changes[0] }),
  createChildSet: () => [],
  appendChild(view: View, child: View) {
    view.children.push(child);
    return view;
  },
  appendChildToSet: (children: View[], child: View) => void children.push(child),
  completeRoot: (root: number, children: View[]) => views.commit(root, children),

  registerEventHandler: (handler: typeof handleEvent) => void (handleEvent = handler),
  dispatchCommand: (view: View, name: string, values: unknown[]) => views.command(view, name, values),
  findNodeAtPoint: (view: View, x: number, y: number, done: (instance: unknown) => void) => done(view.instance),
  ...measuring,
  sendAccessibilityEvent: nothing,
  setIsJSResponder: nothing,
  configureNextLayoutAnimation: nothing,
  unstable_DefaultEventPriority: 0,
  unstable_DiscreteEventPriority: 1,
  unstable_ContinuousEventPriority: 2,
  unstable_IdleEventPriority: 3,
  unstable_getCurrentEventPriority: () => priority,
};

provide({
  // What refs to views use (NativeDOM.cpp).
  NativeDOMCxx: {
    linkRootNode: (tag: number, instance: unknown): View => ({ tag, name: 'Root', instance, props: {}, children: [] }),
    isConnected: (view: View) => views.isShown(view),
    getBoundingClientRect(view: View) {
      const { pageX, pageY, width, height } = boxOf(view);
      return [pageX, pageY, width, height];
    },
    ...measuring,
  },
});

const fromFingers = /^top(Touch|Focus|Blur|Change|EndEditing)/;
views.onEvent((view, type, payload) => {
  if (!view.instance) return;
  priority = fromFingers.test(type) ? 1 : 0;
  run(() => handleEvent(view.instance, type, own(payload)));
  priority = 0;
});
