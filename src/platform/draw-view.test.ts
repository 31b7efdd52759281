import { linesOf } from './draw-view.web';

type Place = { left: number; top: number; width: number };

/** Gives each sign its places, as a browser finds them. */
function layOut(places: Place[][]) {
  let start = 0;
  const range = {
    setStart: (_text: unknown, at: number) => (start = at),
    setEnd: () => undefined,
    getClientRects: () => places[start],
  };
  globalThis.document = { createRange: () => range } as unknown as Document;
}

test('a text is drawn in the lines that the browser made, each with all of its letters', () => {
  const at = (left: number, top: number, width = 8) => ({ left, top, width });
  // WebKit also names the end of the line before, which has no width. A line break has nothing else.
  layOut([[at(0, 0)], [at(8, 0, 0)], [at(8, 0, 0), at(0, 20)], [at(8, 20)]]);
  expect(linesOf({ data: 'a\n27' } as Text)).toEqual([
    { text: 'a', left: 0, top: 0 },
    { text: '27', left: 0, top: 20 },
  ]);
});
