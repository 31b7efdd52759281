/*
 * Plays random lives of one stock audit against a small server in memory, on a phone that can
 * restart, fill up and lose its line. Each action tells `life` what the person entered and does
 * the same in the app, so the two can be compared later. After twenty random steps the trouble
 * ends, and the screen and the server must both show all entries. Then the audit is submitted over
 * a line that is bad at first, and the payoff must tell truly whether something was left out. At
 * the end the phone may keep neither entries nor files.
 */
import { withFinal } from '@/domain/stock-counts';
import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { type ApiRequest } from '@/services/api/send-request';
import { MortalPhone, Refusal } from '@/testing/mortal-phone';
import { type Life, testLives } from '@/testing/random-lives';

import { type InventorySubmission } from './inventory-repository';
import { type OpenStockAudit } from './open-stock-audit';
import { type StockPayoff } from './stock-payoff';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/pictures', () => ({ pictures: { resize: async (uri: string) => `${uri}.small` } }));

const products = ['milk', 'tea', 'rice'];

/** What a photo is called everywhere: on the phone, made smaller, and in its key on the server. */
const nameOf = (file: string) => /photo\d+/.exec(file)?.[0] ?? file;

/** Has one audit. Each file that arrives gets a key of its own, also when it arrives a second time. */
class StockServer {
  report: SKUReport = {
    ...{ reportID: 'one', siteID: 'shop', scheduleID: 'daily', scheduleType: 'opname' },
    skuDetails: products.map((ID) => ({ ID, skuID: ID, name: ID, count: 9, threshold: 5 })),
  };
  /**
   * Makes each key unique: photo7 arrives as "photo7-1" and, sent again, perhaps as "photo7-2".
   * `nameOf` turns both back into photo7, so a photo that is listed twice shows up in `read`.
   */
  private uploads = 0;

  save(entered: Partial<SKUReport>) {
    this.report = { ...this.report, ...entered, updatedAt: new Date().toISOString() };
  }

  /**
   * An arrow function, because the phone gets it as `server.serve`, without its object. Files are
   * taken before the check for a submission, so one that is late still gets its key; entries are
   * refused from then on.
   */
  serve = ({ method, data }: ApiRequest) => {
    if (data instanceof FormData) {
      const { name } = data.get('file') as File;
      return { data: { attachment: { referenceKey: `${nameOf(name)}-${(this.uploads += 1)}` } } };
    }
    if (method === 'GET') return { data: this.report };
    if (this.report.submittedAt) throw new Refusal(409, 'It was submitted before');
    this.save(data as Pick<SKUReport, 'skuDetails'> | InventorySubmission);
    return { data: {} };
  };
}

/**
 * Loads the app only when `phone.start` calls it. What the top of the file imports of the open
 * audit is types alone, so no instance of it exists before.
 */
async function loadApp() {
  return {
    ...(await import('./open-stock-audit')),
    ...(await import('./submit-stock-audit')),
    ...(await import('@/audits/reports/report-saves')),
    ...(await import('@/platform/files')),
    ...(await import('@/services/stores/root-state-store')),
  };
}

/**
 * A person counts, notes and takes photos, while another phone does, too. Then the line is good, and the audit is submitted.
 */
async function live(life: Life) {
  const { choose } = life;
  const server = new StockServer();
  const phone = new MortalPhone(life, server.serve);
  let app!: Awaited<ReturnType<typeof loadApp>>;
  let audit!: OpenStockAudit;
  let leave: () => void = () => undefined;
  let count = 0;
  const photos: string[] = [];

  // Flattens products to one value per field, in the shape in which entries are told to `life`. A
  // photo's value is the product that has it: "tea" when all is well, "tea,tea" when it is there
  // twice, undefined when it is nowhere, as after a deletion.
  const read = (skuDetails: SKUDetail[] = []) => {
    const inProducts = skuDetails.map((one) => ({ ID: one.ID, names: (one.photos ?? []).map(nameOf) }));
    return Object.fromEntries([
      ...skuDetails.flatMap(({ ID, final, note }) => [
        [`count of ${ID}`, final],
        [`note of ${ID}`, note],
      ]),
      // Once for each time that it is there.
      ...photos.map((photo) => [
        photo,
        inProducts.flatMap(({ ID, names }) => names.filter((name) => name === photo).map(() => ID)).join() || undefined,
      ]),
    ]);
  };
  const readScreen = () => read(audit.form.getValues().skuDetails);

  const open = async () => {
    for (;;) {
      // A failed fetch counts as no report, and the loop asks again: nothing else can go on
      // without an open audit.
      const report = await life.finish(app.fetchStockReport('one')).catch(() => undefined);
      if (report) audit = app.openStockAudit(report);
      if (report) break;
    }
    leave();
    leave = audit.hold();
    void audit.bringFiles();
  };
  const restart = async () => {
    app = await phone.start(loadApp);
    // The hold belonged to the app that has ended, so `open` must not let go of it in the new one.
    leave = () => undefined;
    await open();
    life.expectEntered('the screen after a restart', readScreen());
  };

  const countProduct = () => {
    // The arguments are evaluated before the choice, so the number rises even if the field is
    // emptied: with `count` at 4 the choices are undefined, 5, 5 and 5. Rice, at place 2, is never
    // counted here; its count can only come from the other phone.
    const [place, final] = [choose(0, 1), choose(undefined, (count += 1), count, count)];
    // An empty field that stays so is no entry.
    if (final === audit.form.getValues().skuDetails[place]!.final) return;
    life.enter(`count of ${products[place]}`, final);
    audit.changeProduct(place, (entry) => withFinal(entry, final));
  };
  const writeNote = () => {
    const [place, note] = [choose(0, 1, 2), `note ${(count += 1)}`];
    life.enter(`note of ${products[place]}`, note);
    audit.changeProduct(place, (entry) => ({ ...entry, note }));
  };
  const getPhotos = (of: OpenStockAudit, place: number) => of.form.getValues().skuDetails[place]!.photos ?? [];
  const storePhoto = async (of: OpenStockAudit, place: number, photo: string) => {
    const path = `${of.getFileBase(place)}-${photo}${choose('', '.original')}.jpg`;
    // Announced before the file is there, and ended in `finally`, so that a failed write doesn't
    // leave the audit expecting it forever.
    const endArrival = of.files.expectFile({ uri: path, kind: 'photos' });
    try {
      await app.files.write(path, 'picture');
      // Only a photo that was stored counts as entered. When the write throws, neither `life` nor
      // the form hears of it.
      photos.push(photo);
      life.enter(photo, products[place]);
      of.setFiles(place, 'photos', [...getPhotos(of, place), path]);
      void of.keep();
      if (path.includes('.original')) void of.files.shrinkPicture(path).catch(() => undefined);
    } finally {
      endArrival();
    }
  };
  const takePhoto = () => {
    // A full phone can't store it.
    storePhoto(audit, choose(0, 1, 2), `photo${(count += 1)}`).catch(() => undefined);
  };
  const deletePhoto = () => {
    const place = choose(0, 1, 2);
    const [first, ...others] = getPhotos(audit, place);
    if (!first) return;
    life.enter(nameOf(first), undefined);
    audit.setFiles(place, 'photos', others);
    void audit.files.deleteUnused([first]);
  };
  const save = () => {
    life.note('saves');
    audit.save().catch(() => undefined);
  };
  // The save starts before the hold is let go, and the audit is opened again after a random pause,
  // so the reopening may fall into the middle of that save or come long after it.
  const leaveAndOpen = async () => {
    life.note('leaves');
    audit.saveBehind(() => undefined);
    leave();
    await life.pass(0, 600, 5_000);
    await open();
    life.note('has opened it again');
  };
  const fillOrFreePhone = () => {
    phone.isFull = !phone.isFull;
    life.note(phone.isFull ? 'the phone is full' : 'the phone has room');
  };
  const endApp = async () => {
    // Otherwise the person has been told that something is on the screen alone.
    if (!phone.isFull && !app.rootStateStore.get(audit.isFailingAtom)) await restart();
  };
  /** Never during a save: that brings all products, as they were when it began. */
  const countElsewhere = async () => {
    await life.pass(2_000);
    // The photo's number is raised first, so both share it: photo8 comes with a count of 8.
    const [photo, final] = [`photo${(count += 1)}`, count];
    const counted = choose('milk', 'rice');
    const change = async () => {
      photos.push(photo);
      life.enter(photo, 'tea');
      life.enter(`count of ${counted}`, final);
      // Keys given by `serve` end in 1 or more, so "-0" can't collide with a file that this phone
      // has sent.
      const skuDetails = server.report.skuDetails!.map((one) => ({
        ...one,
        ...(one.ID === counted && { final }),
        ...(one.ID === 'tea' && { photos: [...(one.photos ?? []), `${photo}-0`] }),
      }));
      server.save({ skuDetails });
    };
    await life.finish(app.saveInTurn('one', change));
    // The server has one time for all products: of two counts that nobody compared, it can't tell the newer one.
    if (counted === 'milk') await leaveAndOpen();
  };
  const sign = async () => {
    // The signature is called a photo, too, because `nameOf` looks for that word and a number: it
    // finds photo9 in "sign-photo9.png" and later in the key.
    const [name, attachmentID] = [`photo${(count += 1)}`, `inventory/one/sign-photo${count}.png`];
    await life.finish(app.files.write(attachmentID, 'picture'));
    life.enter('signature', name);
    audit.form.setValue(['signatures'], [{ name: 'Ana', position: 'Cook', attachmentID, isSigned: true }]);
  };
  const submit = async () => {
    life.note('submits');
    const submission = app.submitStockAudit(audit, { siteName: 'Shop', isWithoutUnfit: false });
    // A failed submission gives no payoff, just like one that ends in another state, and the loop
    // below tries again.
    const result = await life.finish(submission).catch(() => undefined);
    life.note(`  ${result?.state}`);
    return result?.state === 'submitted' ? result.payoff : undefined;
  };
  const checkSubmission = ({ isWithoutLast = false }: StockPayoff) => {
    const { skuDetails, signatures = [] } = server.report;
    const submitted = { ...read(skuDetails), signature: signatures[0] && nameOf(signatures[0].attachmentID) };
    const missing = Object.entries(submitted).filter(
      ([field, value]) => value !== (life.getEntered(field) ?? undefined),
    );
    // Both directions are faults: something is missing and the person isn't told, or the person is
    // told so although all of it arrived.
    if (isWithoutLast !== missing.length > 0) {
      life.fault(`submitted without ${JSON.stringify(missing)}, and the person reads that it was ${isWithoutLast}`);
    }
  };

  app = await phone.start(loadApp);
  await open();
  // Counts, photos and saves stand here twice to give them more weight.
  const ofPerson = [countProduct, countProduct, writeNote, takePhoto, takePhoto, deletePhoto, save, save, leaveAndOpen];
  for (let step = 0; step < 20; step += 1) {
    // Saves and photos return nothing to wait for, so their work may still be under way when the
    // next step begins. Leaving, restarting and counting elsewhere are waited for.
    await choose<() => unknown>(...ofPerson, fillOrFreePhone, endApp, countElsewhere)();
    await life.pass(0, 100, 700, 4_000);
  }

  phone.endTrouble();
  await life.pass(10_000);
  for (let tries = 0; tries < 3; tries += 1) {
    // These saves have no `catch`, unlike those during the steps: with the trouble over, none may
    // fail.
    await life.finish(audit.save());
    await life.pass(200_000);
  }
  // Opens the audit from a new report, so that the screen is compared as the next visitor would
  // see it, not as it was left.
  await leaveAndOpen();
  life.expectEntered('the screen', readScreen());
  life.expectEntered('the server', read(server.report.skuDetails));
  if (audit.hasUnsaved()) life.fault('something is still unsaved');

  let payoff: StockPayoff | undefined;
  for (let tries = 0; !payoff && tries < 20; tries += 1) {
    // Tries 0 to 10 have a bad line, 11 to 19 a good one. A submission may thus arrive without its
    // reply, yet there are enough tries left to end it.
    phone.isLineGood = tries > 10;
    await choose<() => unknown>(countProduct, takePhoto, sign, endApp, () => undefined)();
    await life.pass(0, 700);
    // After a restart the report may already say that it was submitted, when only the reply was
    // lost. Then the audit is ended, not sent again.
    payoff = audit.report.submittedAt ? app.endSubmittedAudit(audit, 'Shop') : await submit();
  }
  if (!payoff) return life.fault('nobody can submit it');
  checkSubmission(payoff);
  await life.pass(10_000);
  const left = [...phone.keys('stock-audits/'), ...phone.keys('attempts/'), ...phone.files.keys()];
  if (left.length) life.fault(`the phone still has ${left.join(', ')}`);
}

testLives('whatever happens while somebody counts stock, all that was entered reaches the server, once', 10, live);
