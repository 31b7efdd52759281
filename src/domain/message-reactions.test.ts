import { toggleReaction } from './message-reactions';

const ann = { userID: 'ann', displayName: 'Ann', uuid: 'phone' };
const own = { userID: 'ann', userName: 'Ann' };
const bo = { userID: 'bo', userName: 'Bo' };

test.each([
  ['the first reaction', undefined, { like: [own] }],
  ['one more', { like: [bo], fire: [own], updatedAt: 'now' }, { like: [bo, own], fire: [own], updatedAt: 'now' }],
  ['her own, made on another phone', { like: [bo, own] }, { like: [bo] }],
  ['an older one of hers, which names the phone', { like: [{ userID: 'phone', userName: 'Ann' }] }, { like: [] }],
  [
    "somebody else's from the same phone",
    { like: [{ userID: 'phone', userName: 'Bo' }] },
    { like: [{ userID: 'phone', userName: 'Bo' }, own] },
  ],
])('%s', (_, reactions, expected) => expect(toggleReaction(reactions, 'like', ann)).toEqual(expected));
