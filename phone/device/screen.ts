import { isField, isText, textOf, type View } from './view';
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
export function createScreen(views: Views) {
  function* walk(siblings: View[], parents: View[]): Generator<Found> {
    for (const view of uncovered(parents[0], siblings)) {
      if (isHidden(view)) continue;
      yield { view, parents };
      yield* walk(view.children, [view, ...parents]);
    }
  }
  const all = () => [...views.roots.values()].flatMap((roots) => [...walk(roots, [])]);
  const findAll = (wanted: Wanted) => all().filter(({ view }) => isText(view) && isWanted(textOf(view).trim(), wanted));

  return {
    all,
    findAll,
    /** The topmost one. */
    find: (wanted: Wanted) =>
      findAll(wanted).at(-1) ?? all().findLast(({ view }) => isWanted(view.props.accessibilityLabel ?? '', wanted)),
    findField: (wanted: Wanted) => all().find(({ view }) => isField(view) && isWanted(nameOf(view), wanted)),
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
