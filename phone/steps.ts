import { type Phone } from './device/phone';

/** What several journeys do, with the words of the app. */

export async function signIn(phone: Phone, email = 'auditor@demo.test') {
  await phone.type(/^Email Address/, email);
  await phone.type('Password', 'demo-password');
  await phone.press('Login');
  await phone.see(/^Hi, /);
  await phone.settle();
}

/** After the first sign-in the day's questionnaires come by themselves, and a notice that tells of it lies over the screen. */
export async function closeFirstNotice(phone: Phone) {
  const notice = 'Questionnaires updated successfully';
  await phone.see(notice);
  await phone.press('Close');
  await phone.until(() => !phone.screen.find(notice), 'no notice');
}

export async function openSchedules(phone: Phone) {
  await phone.press('Schedules');
  await phone.see(/^All Schedules \(\d+\)/);
  await phone.settle();
}

/** The first of today's audits with this title. Some days have more than the screen shows. */
export async function findAudit(phone: Phone, title = 'Coffee Quality') {
  await openSchedules(phone);
  await phone.type(/^Search by questionnaire/, title.toLowerCase());
  await phone.see(title);
  await phone.settle();
  await phone.press(phone.screen.findAll(title)[0] ?? title);
}

/** Begins or continues the audit. */
export async function openAudit(phone: Phone) {
  await findAudit(phone);
  await phone.press(/^(Check In|Continue)$/);
}

export async function addFromGallery(phone: Phone) {
  await phone.press('Add Photo: Gallery');
  await phone.see('Image 1');
}

/** Answers all questions, up to the review. */
export async function answerAll(phone: Phone, addPhotos = addFromGallery) {
  const next = async () => {
    await phone.settle();
    await phone.press(/^(Next|Review)$/);
  };
  await addPhotos(phone);
  await phone.type(/double espresso/, '27');
  await next();
  await phone.press('Balanced');
  await next();
  await phone.see(/milk foam/);
  await phone.drag('slider', 0.1, 0.9);
  await next();
  await phone.press('Yes');
  await next();
  await phone.type(/water filter/, '20-12-2026');
  await next();
  await phone.press('Toraja');
  await next();
}

/** Makes an audit, which then waits on the phone. The network stays away. */
export async function checkOutOffline(phone: Phone) {
  await openSchedules(phone);
  phone.setOnline(false);
  await openAudit(phone);
  await answerAll(phone);
  await phone.press('Check Out');
  await phone.see('Report Successfully Saved');
}
