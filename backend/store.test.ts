import { readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { Store, table } from './store';
import { folder } from './testing';

interface Note {
  id: string;
  text: string;
}

const notes = table<Note>({ id: (note) => note.id, sample: () => [{ id: 'sample', text: 'x' }] });

const open = (name: string) =>
  new Store({ notes }, join(folder, name), () => ({ now: new Date(), scenario: 'default', demoPasswordHash: '' }));

test('a process that ends in the middle of a save loses that save alone', async () => {
  const store = open('whole.json');
  const { data } = store;
  const saves: (() => void)[] = [
    () => {},
    () => data.notes.put({ id: 'a', text: 'Küche\n["]\n' }),
    () => {
      data.notes.remove('sample');
      data.notes.put({ id: 'b', text: '' });
    },
    () => {
      data.notes.remove('a');
      data.notes.put({ id: 'a', text: 'now the last one' });
    },
  ];
  const saved: { size: number; rows: Note[] }[] = [];
  for (const change of saves) {
    change();
    await store.save();
    saved.push({ size: statSync(join(folder, 'whole.json')).size, rows: data.notes.all() });
  }

  const whole = readFileSync(join(folder, 'whole.json'));
  for (let size = saved[0]!.size; size <= whole.length; size += 1) {
    writeFileSync(join(folder, 'cut.json'), whole.subarray(0, size));
    const next = open('cut.json');
    const rows = saved.findLast((save) => save.size <= size)?.rows ?? [];
    expect(next.data.notes.all()).toEqual(rows);

    await next.save();
    next.data.notes.put({ id: 'later', text: '' });
    await next.save();
    expect(open('cut.json').data.notes.all()).toEqual([...rows, { id: 'later', text: '' }]);
  }
});

test('a data file that goes missing is made again with all that it held', async () => {
  const store = open('gone.json');
  await store.save();
  rmSync(join(folder, 'gone.json'));
  store.data.notes.put({ id: 'a', text: '' });
  await store.save();
  expect(open('gone.json').data.notes.all()).toEqual(store.data.notes.all());
});
