/*
 * Opens links while something else lies over the screen: a menu, a notice, a question, the camera,
 * a photo just taken or another issue or audit. Each journey first builds up that state, then
 * calls openLink, looks for the linked page and mostly goes back to see whether the earlier state
 * is still there. The helpers at the top bring the phone to the camera, to a taken photo or to the
 * comment form. They settle before they return, so that the next step meets a screen at rest.
 */
import { type Phone } from './device/phone';
import { test } from './journey';
import { checkOutOffline, findAudit, openAudit, signIn } from './steps';

/**
 * The defaults fit a photo question of an audit and the comment form. For a film both the button
 * and the shutter have other names, so they are passed in.
 */
async function openCamera(phone: Phone, button = 'Add Photo: Camera', shutter = 'Take photo') {
  await phone.press(button);
  await phone.see(shutter);
  await phone.settle();
}

async function takePhoto(phone: Phone) {
  await openCamera(phone);
  await phone.press('Take photo');
  await phone.see('Use Photo');
  await phone.settle();
}

async function openComment(phone: Phone) {
  await phone.press('Activity');
  await phone.press('Comments');
  await phone.press('Add a comment...');
  await phone.settle();
}

/** A link opens over the photo that was just taken. It is there again after that, for its own screen. */
async function usePhotoAfterLink(phone: Phone, route: string, seen: RegExp) {
  // The photo is taken but not yet used when the link arrives, so the app holds it without having
  // attached it to anything.
  await takePhoto(phone);
  phone.openLink(route);
  await phone.see(seen);
  await phone.settle();
  // Back leaves the linked page. "Use Photo" can only be pressed if the preview has returned, and
  // "Image 1" shows that the photo reached the screen it was taken for.
  await phone.press('Back');
  await phone.press('Use Photo');
  await phone.see('Image 1');
}

test('a link closes what lay over the screen before', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await phone.press('Go To');
  await phone.see('Gallery');
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  await phone.until(() => !phone.screen.find('Gallery'), 'no menu');
});

test('a link opened over a notice leads to its page, and the notice is there again after that', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await checkOutOffline(phone);
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  // The page is looked for twice, because a notice that comes back over it late would only show
  // once everything has settled.
  await phone.settle();
  await phone.see('Video Tutorials');
  await phone.press('Back');
  await phone.see('Report Successfully Saved');
});

test('a link opened over a question in a sheet leads to its page', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  // An answer is given before leaving, so that the audit is found under "In Progress" and there is
  // progress to delete.
  await phone.type(/double espresso/, '27');
  await phone.settle();
  await phone.press('Back');
  await phone.settle();
  await phone.press('In Progress');
  await phone.press('Reset');
  await phone.see('Delete Progress');
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  // The question has to vanish while the page is open, yet be there again after Back, since nobody
  // has answered it.
  await phone.until(() => !phone.screen.find('Delete Progress'), 'no question');
  await phone.press('Back');
  await phone.see('Delete Progress');
});

test('a link closes the camera, and what was taken waits until the person is back', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  // Serves every state of the camera: the pattern names the buttons before and after a shot, for
  // photos and for films, and none of them may remain over the linked page. Back then returns to
  // where the link came in.
  const followLink = async () => {
    await phone.settle();
    phone.openLink('/settings/video-tutorial');
    await phone.see('Video Tutorials');
    await phone.until(() => !phone.screen.find(/^(Take photo|Use Photo|Stop recording|Use Video)$/), 'no camera');
    await phone.press('Back');
  };
  await openAudit(phone);
  await openCamera(phone);
  // The first link meets a camera with nothing taken, the second one a photo that still waits for
  // "Use Photo".
  await followLink();
  await takePhoto(phone);
  await followLink();
  await phone.press('Use Photo');
  await phone.see('Image 1');

  phone.openLink('/home/issues');
  await phone.press(/Does the espresso run/);
  await openComment(phone);
  await openCamera(phone, 'Add Video', 'Start recording');
  await phone.press('Start recording');
  await phone.see('Stop recording');
  // Here the link arrives in the middle of a recording. What was filmed up to then must be offered
  // afterwards, which is why "Use Video" comes next without "Stop recording" being pressed.
  await followLink();
  await phone.press('Use Video');
  await phone.see('Video 1');
});

test('an issue that a link opens lies over the one that is open, and over the photo taken there', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  phone.openLink('/home/issues');
  await phone.press(/Does the espresso run/);
  await openComment(phone);
  await usePhotoAfterLink(phone, '/issues/details?issueID=sample-issue-6', /emergency exits/);
});

test('an audit that a link opens lies over the one that is open, and each stays at its question', async ({
  backend,
  start,
}) => {
  const photo = { type: 'open', photoLimit: 1 };
  // Both questions are of the same kind and differ only in their text, so the text alone tells at
  // which one the audit stands.
  const questions = ['The door?', 'The window?'].map((content) => ({ ...photo, content }));
  const ids = { questionnaireID: 'round-1', questionnaireIndexID: 'round' };
  await backend.audits({ questionnaire: { ...ids, title: 'Night Round', questions } });
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  await phone.see(/double espresso/);
  const { reports } = await backend.state();
  // Read before the second audit is checked in, so that the last report is the one of the audit
  // opened first. Its ids make up the link further down.
  const { reportID, siteID } = reports.at(-1);
  await phone.press('Back');
  await findAudit(phone, 'Night Round');
  await phone.press('Check In');
  // Moves on to the second question, because an audit that wrongly started again would show the
  // first one.
  await phone.press('Next');
  await phone.see('The window?');
  await usePhotoAfterLink(phone, `/questionnaire?firebaseReportID=${reportID}&siteID=${siteID}`, /double espresso/);
  await phone.see('The window?');
});

test('who takes a photo at another issue when a new one has arrived stays there, and finds no empty form after that', async ({
  backend,
  start,
  platform,
}) => {
  const phone = await start();
  await signIn(phone, 'leader@demo.test');
  await phone.press('Add New');
  await phone.press('New Generic Issue');
  await phone.type('Summary', 'Gloves for the night shift');
  await phone.press(/^Category.*:/);
  await phone.press('Expense');
  await phone.settle();
  // The answer to the first such request is held back for five seconds. That leaves time to open
  // the other issue and take a photo before the news of the created issue arrives.
  await backend.faults({ method: 'POST', path: '/v1.0/issues/issues/create/v2', times: 1, delayMs: 5_000 });
  await phone.press('Add Issue');
  phone.openLink('/issues/details?issueID=sample-issue-11');
  await openComment(phone);
  await takePhoto(phone);
  await phone.see(/Issue created successfully/);
  await phone.settle();
  // The news has arrived while the preview was open. The photo must still go to the comment on the
  // other issue.
  await phone.press('Use Photo');
  await phone.see('Image 1');
  await (platform === 'ios' ? phone.escape() : phone.back());
  await phone.settle();
  await phone.press('Back');
  // "Add Issue" is the button of the form, so finding it here would mean that the form was left
  // behind under the issue.
  await phone.until(() => !phone.screen.find('Add Issue'), 'no form');
  await phone.see(/^Hi, /);
});
