/** How a list was left: the home area draws only the screen in front, and each comes back as it was. */
interface KeptView {
  /** In points. */
  offset: number;
  /** Keys of sections without their tiles. */
  collapsed: ReadonlySet<string>;
}

const views = new Map<string, KeptView>();

/** `subject`: what is shown, and in which opening of the screen. */
export function getKeptView(subject: string): KeptView {
  const view = views.get(subject) ?? { offset: 0, collapsed: new Set() };
  views.set(subject, view);
  return view;
}
