// A window of WebKit, the engine of Safari and of every browser on an iPhone. It runs in gjs, GNOME's JavaScript, and
// webkit-page.ts tells it what to do: a line of JSON for each order, and one for each answer.

import Gio from 'gi://Gio';
import GLib from 'gi://GLib';
import Gtk from 'gi://Gtk?version=3.0';
import WebKit from 'gi://WebKit2?version=4.1';
import system from 'system';

/** Safari has them, and this build leaves them out by default: without them, no page can store a file. */
const features = ['AccessHandle', 'FileSystem', 'FileSystemWritableStream', 'StorageAPI', 'StorageAPIEstimate'];

Gtk.init(null);
const [folder] = system.programArgs;
const storage = new WebKit.WebsiteDataManager({ base_data_directory: folder, base_cache_directory: folder });
const context = WebKit.WebContext.new_with_website_data_manager(storage);

const places = context.get_geolocation_manager();
places.connect('start', () => true);
// Where the sample sites are. A phone tells its place again and again.
setInterval(() => places.update_position(WebKit.GeolocationPosition.new(-6.2146, 106.8183, 10)), 500);

const settings = new WebKit.Settings({
  enable_media_stream: true,
  // A test picture.
  enable_mock_capture_devices: true,
  enable_write_console_messages_to_stdout: true,
});
const known = WebKit.Settings.get_all_features();
for (let index = 0; index < known.get_length(); index += 1) {
  const feature = known.get(index);
  if (features.includes(feature.get_identifier())) settings.set_feature_enabled(feature, true);
}

const view = new WebKit.WebView({ web_context: context, settings });
view.connect('permission-request', (_, request) => {
  request.allow();
  return true;
});
let chooser;
view.connect('run-file-chooser', (_, request) => {
  chooser = request;
  return true;
});

const window = new Gtk.Window({ default_width: 390, default_height: 844 });
window.add(view);
window.show_all();

Gio._promisify(WebKit.WebView.prototype, 'call_async_javascript_function');
Gio._promisify(WebKit.WebView.prototype, 'get_snapshot');
Gio._promisify(Gio.DataInputStream.prototype, 'read_line_async');

const orders = {
  open: (address) => view.load_uri(address),
  goBack: () => view.go_back(),
  isChoosing: () => Boolean(chooser),
  choose(file) {
    chooser.select_files([file]);
    chooser = undefined;
  },
  async run(script) {
    const value = await view.call_async_javascript_function(script, -1, null, null, null, null);
    return JSON.parse(value.to_json(0) ?? 'null');
  },
  async takePicture(file) {
    const picture = await view.get_snapshot(WebKit.SnapshotRegion.VISIBLE, WebKit.SnapshotOptions.NONE, null);
    picture.writeToPNG(file);
  },
};

async function follow({ name, value }) {
  try {
    return { value: await orders[name](value) };
  } catch (error) {
    return { error: error.message };
  }
}

async function listen() {
  const input = new Gio.DataInputStream({ base_stream: new Gio.UnixInputStream({ fd: 0 }) });
  for (;;) {
    const [line] = await input.read_line_async(GLib.PRIORITY_DEFAULT, null);
    if (!line) return Gtk.main_quit();
    print(JSON.stringify(await follow(JSON.parse(new TextDecoder().decode(line)))));
  }
}

void listen();
Gtk.main();
