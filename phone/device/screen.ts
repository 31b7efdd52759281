import { isField, isText, type Props, textOf, type View } from './view';
import { type Views } from './views';

/** A text, or a pattern for one. */
export type Wanted = string | RegExp;

/** A view with all those that it lies in, the nearest first. */
export interface Found {
  view: View;
  parents: View[];
}

const isWanted = (text: string, wanted: Wanted) => (typeof wanted === 'string' ? text === wanted : wanted.test(text));
const roleOf = ({ props }: View) => props.accessibilityRole ?? props.role;
const nameOf = (view: View): string => view.props.accessibilityLabel ?? view.props.placeholder ?? textOf(view).trim();
const isHidden = ({ name, props }: View) =>
  props.display === 'none' ||
  props.accessibilityElementsHidden ||
  props.importantForAccessibility === 'no-hide-descendants' ||
  (name === 'RNSScreen' && props.activityState === 0);

/** A screen of a stack covers those below it, unless it is a transparent one. */
function uncovered(parent: View | undefined, views: View[]) {
  if (parent?.name !== 'RNSScreenStack') return views;
  return views.slice(
    Math.max(
      0,
      views.findLastIndex(({ props }) => !/transparent/i.test(props.stackPresentation)),
    ),
  );
}

/** What a person sees. A text is found by what is written there, or read out. */
export function createScreen(views: Views, windowHeight: number) {
  function* walk(siblings: View[], parents: View[]): Generator<Found> {
    for (const view of uncovered(parents[0], siblings)) {
      if (isHidden(view)) continue;
      yield { view, parents };
      yield* walk(view.children, [view, ...parents]);
    }
  }
  const all = () => [...views.roots.values()].flatMap((roots) => [...walk(roots, [])]);
  const findAll = (wanted: Wanted) => all().filter(({ view }) => isText(view) && isWanted(textOf(view).trim(), wanted));

  /** How far animations have moved the view from where the layout has it. */
  const shiftOf = ({ view, parents }: Found) =>
    [view, ...parents]
      .flatMap((one): Props[] => views.ownOf(one).transform ?? one.props.transform ?? [])
      .reduce((sum, { translateY }) => sum + (Number(translateY) || 0), 0);

  /** What of a scroll view the keyboard leaves. */
  const openHeight = (view: View) => views.boxOf(view).height - (views.ownOf(view).covered ?? 0);

  /** How far down the view reaches, with all that it lies in scrolled down as far as it goes. */
  function bottomOf(found: Found) {
    const { pageY, height } = views.boxOf(found.view);
    const hiddenBelow = found.parents
      .filter(({ name, children }) => name === 'RCTScrollView' && children.length)
      // On iPhones the first child may be the one that is pulled to refresh.
      .map((one) => views.boxOf(one.children.at(-1) ?? one).height - openHeight(one))
      .reduce((sum, hidden) => sum + Math.max(0, hidden), 0);
    return pageY + shiftOf(found) - hiddenBelow + height;
  }

  /** How far down it reaches now. */
  function currentBottomOf(found: Found) {
    const { pageY, height } = views.boxOf(found.view);
    const scrolled = found.parents.reduce((sum, one) => sum + (views.ownOf(one).scrolled ?? 0), 0);
    return pageY + shiftOf(found) - scrolled + height;
  }

  /** Scrolling shows nothing of what is taller than the place that is left for it. */
  const hasRoom = ({ view, parents }: Found) =>
    parents.every((one) => one.name !== 'RCTScrollView' || openHeight(one) >= views.boxOf(view).height);

  /** Where it covers its neighbours, or the edge of what was drawn around it. */
  function reachesOut({ view, parents }: Found) {
    const own = views.boxOf(view);
    let inner = view;
    for (const parent of parents) {
      const mayReachOut = inner.props.position === 'absolute' || /Scroll|Svg|Screen|Modal/.test(parent.name);
      if (mayReachOut || ['hidden', 'scroll'].includes(parent.props.overflow)) return false;
      const { pageX, pageY, width, height } = views.boxOf(parent);
      const across = own.pageX < pageX - 1 || own.pageX + own.width > pageX + width + 1;
      const down = own.pageY < pageY - 1 || own.pageY + own.height > pageY + height + 1;
      if (across || down) return true;
      inner = parent;
    }
    return false;
  }

  return {
    all,
    findAll,
    /** Names the texts and fields that are larger than their place. */
    findTooLarge: () =>
      all()
        .filter(({ view, parents }) => isField(view) || (isText(view) && !parents.some(isText)))
        .filter(reachesOut)
        .map(({ view }) => nameOf(view)),
    currentBottomOf,
    /** Names the buttons, boxes and fields that reach below this line, however far one scrolls. */
    findBelow: (line: number, among = all()) =>
      among
        .filter(({ view }) => ['button', 'link', 'checkbox'].includes(roleOf(view)) || isField(view))
        .filter((found) => {
          const { height } = views.boxOf(found.view);
          const bottom = bottomOf(found);
          // What lies wholly outside the window is on its way in or out.
          return height > 0 && bottom - height < windowHeight && (bottom > line + 6 || !hasRoom(found));
        })
        .map((found) => `${nameOf(found.view)} (${Math.round(bottomOf(found) - line)} px)`),
    /** The topmost one. */
    find: (wanted: Wanted) =>
      findAll(wanted).at(-1) ?? all().findLast(({ view }) => isWanted(view.props.accessibilityLabel ?? '', wanted)),
    findField: (wanted: Wanted) => all().find(({ view }) => isField(view) && isWanted(nameOf(view), wanted)),
    /** The topmost that a screen reader's gesture closes. */
    findEscapable: () => all().findLast(({ view }) => view.props.onAccessibilityEscape),
    findRole: (role: string) => all().find(({ view }) => roleOf(view) === role),
    /** All texts, and what stands in the fields. */
    read: () =>
      all()
        .filter(({ view, parents }) => isField(view) || (isText(view) && !parents.some(isText)))
        .map(({ view }) => (isField(view) ? `[${nameOf(view)}: ${view.props.text ?? ''}]` : textOf(view).trim()))
        .filter(Boolean),
  };
}

export type Screen = ReturnType<typeof createScreen>;
