/*
 * Checks over HTTP that the server refuses malformed requests and names the member at fault, and
 * that some routes want a token. One server serves all the tests. Requests go out as one user
 * through send, and refusalOf turns a refusal into text to compare; the last table calls fetch
 * directly, so that no token is sent.
 */
import { type RunningServer } from './server';
import { sendAs, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

const send = (method: string, path: string, body?: object) => sendAs(server, 'ayu', method, path, body);
/**
 * Never rejects: a request that goes through gives "accepted", which then fails the comparison
 * with a readable text.
 */
const refusalOf = (method: string, path: string, body?: object): Promise<string> =>
  send(method, path, body).then(
    () => 'accepted',
    (error: Error) => error.message,
  );

const days = 'startDate=2026-03-04&endDate=2026-03-04';

// Each row holds a path, the notation of a list that it takes and one that it refuses. The paths
// already have a query, so the list is joined with "&".
test.each([
  ['/file-repo?list=myFiles&sortBy=name&sortType=asc', 'qFileType=image&qFileType=video', 'qFileType[0]=image'],
  ['/gallery/gallery/filter?groupBy=days', 'type[0]=photo&type[1]=video', 'type=photo&type=video'],
  ['/issues/issues/v2?unreadStatus=true', 'qStatus[0]=open&qStatus[1]=blocked', 'qStatus[]=open'],
  [`/schedules/lite/indicator?${days}`, 'users[]=ayu&users[]=bram', 'users[0]=ayu'],
  [`/reports/lite/summary/v3?${days}`, 'auditors[]=ayu&auditors[]=bram', 'auditors=ayu&auditors=bram'],
])('%s takes a list as "%s", and not as "%s"', async (path, list, otherList) => {
  // A refusal rejects here and fails the test.
  await send('GET', `${path}&${list}`);
  const refusal = await refusalOf('GET', `${path}&${otherList}`);
  expect(refusal).toMatch(/^400 /);
  // Looks for the name as sent, such as "qFileType[0]"; in a pattern its brackets would have a
  // meaning of their own.
  expect(refusal).toContain(otherList.split('=')[0]);
});

test.each([
  ['a missing member', 'POST', '/users/pushToken', {}, 'pushToken'],
  ['a member too many', 'POST', '/users/pushToken', { pushToken: 'p', userID: 'ayu' }, 'userID'],
  ['a member of another kind', 'POST', '/users/loggedDevice/tavelo-app', { uuid: 1 }, 'uuid'],
  ['a body where none belongs', 'POST', '/file-repo/user', { userID: 'ayu' }, 'userID'],
  ['an unknown parameter', 'GET', `/reports/lite/summary/v3?${days}&site=a`, undefined, 'site'],
  ['a parameter where none belongs', 'GET', '/sites?page=2', undefined, 'page'],
  ['a parameter of a change', 'POST', '/users/pushToken?userID=ayu', { pushToken: 'p' }, 'userID'],
])('%s is refused by its name', async (_fault, method, path, body, name) =>
  expect(await refusalOf(method, path, body)).toMatch(new RegExp(`^400 .*\\b${name}\\b`)),
);

test.each([
  ['GET', '/miscellaneous/video-tutorial/app/en', undefined],
  ['POST', '/users/refresh-token', '{"accessToken":"a","userID":"ayu"}'],
  ['POST', '/users/logout', undefined],
])('%s %s needs a token', async (method, path, body) => {
  expect((await fetch(`${server.url}/v1.0${path}`, { method, body })).status).toBe(401);
});
