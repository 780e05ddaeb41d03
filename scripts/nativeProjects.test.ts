import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { cp, mkdtemp, readFile, rm, symlink, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { extname, join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { IOSConfig } from 'expo/config-plugins';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addLockScreen } from '../modules/live-activities/withLockScreen.ts';

/** Everything from which the projects for Android Studio and Xcode are generated. */
const SOURCES = ['app.json', 'app.config.ts', 'package.json', 'firebase.json', 'modules', 'src/assets/app'];

/** Firebase's configuration files. */
const SERVICES = {
  'google-services.json': '{ "client": [] }',
  'GoogleService-Info.plist': `<?xml version="1.0" encoding="UTF-8"?>
<plist version="1.0"><dict>
  <key>REVERSED_CLIENT_ID</key><string>com.googleusercontent.apps.1-kitchen</string>
</dict></plist>`,
};

let folder: string;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'phones-'));
  for (const source of SOURCES) await cp(source, join(folder, source), { recursive: true });
  for (const [name, text] of Object.entries(SERVICES)) await writeFile(join(folder, name), text);
  await symlink(resolve('node_modules'), join(folder, 'node_modules'));
  const expo = resolve('node_modules/expo/bin/cli');
  const env = { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', BUILD_NUMBER: '27' };
  await promisify(execFile)(process.execPath, [expo, 'prebuild', '--no-install'], { cwd: folder, env });
});
afterAll(() => rm(folder, { recursive: true, force: true }));

const read = (path: string) => readFile(join(folder, path), 'utf8');

test('an iPhone starts the push service when the app starts', async () => {
  expect(await read('ios/Torvel/AppDelegate.swift')).toMatch(
    /didFinishLaunchingWithOptions[^}]*FirebaseApp\.configure\(\)[^}]*return super/,
  );
});

test('the iPhone app contains the live activities’ extension, embedded before other build steps', () => {
  const project = IOSConfig.XcodeUtils.getPbxproj(folder);
  const { files } = project.buildPhaseObject('PBXCopyFilesBuildPhase', 'Copy Files');
  expect(files).toMatchObject([{ comment: 'LockScreen.appex in Copy Files' }]);
  const phases = project.getFirstTarget().firstTarget.buildPhases as { comment: string }[];
  expect(phases.map(({ comment }) => comment).filter((name) => /^(Copy Files|Sources)$/.test(name))).toEqual([
    'Copy Files',
    'Sources',
  ]);
  const references: { path?: string }[] = Object.values(project.pbxFileReferenceSection());
  const own = references.flatMap(({ path }) => path?.match(/\.\.\/modules[^"]+/)?.[0] ?? []);
  expect(own.map((path) => extname(path)).toSorted()).toEqual(['.swift', '.swift', '.swift', '.xcstrings']);
  for (const path of own) expect(existsSync(join(folder, 'ios', path)), path).toBe(true);
});

test('the live activities’ extension is added once, also after CocoaPods has rewritten the project', () => {
  const project = IOSConfig.XcodeUtils.getPbxproj(folder);
  const readTargets = () => IOSConfig.Target.getNativeTargets(project).map(([, target]) => target);
  for (const target of readTargets()) target.name = target.name.replaceAll('"', '');
  addLockScreen(project, { name: 'Torvel', slug: 'torvel' });
  expect(readTargets().map(({ name }) => name)).toEqual(['Torvel', 'LockScreen']);
});

test('the iPhone app contains Google’s libraries only once', async () => {
  expect(await read('ios/Podfile')).toContain("$RNGoogleSigninDependencyManager = 'spm'");
});

test('both apps, and the iPhone app’s extension, have the number of the build', async () => {
  expect(await read('android/app/build.gradle')).toContain('versionCode 27');
  expect(await read('ios/Torvel/Info.plist')).toMatch(/CFBundleVersion<.key>\s*<string>27</);
  expect(await read('ios/Torvel.xcodeproj/project.pbxproj')).toContain('CURRENT_PROJECT_VERSION = "27"');
});

test('any developer can sign the app for their own iPhone', async () => {
  expect(await read('ios/Torvel/Torvel.entitlements')).not.toContain('critical-alerts');
});

test('an iPhone explains each permission in both languages, also the location that libraries mention', async () => {
  const permissionKeys = (await read('ios/Torvel/Info.plist')).match(/NS\w+UsageDescription/g) ?? [];
  expect(permissionKeys).toContain('NSLocationWhenInUseUsageDescription');
  const french = await read('ios/Torvel/Supporting/fr-CA.lproj/InfoPlist.strings');
  for (const name of permissionKeys) expect(french).toMatch(new RegExp(`"${name}" = ".+"`));
});

test('Android requests the location only in versions whose Bluetooth needs it', async () => {
  const lines = (await read('android/app/src/main/AndroidManifest.xml')).match(
    /<uses-permission.*LOCATION.*>/g,
  );
  for (const line of lines ?? []) expect(line).toContain('android:maxSdkVersion="30"');
  // Check that each line contains "replace". Otherwise Expo's build removes the version limit if a library requests the
  // same permission without one.
  const forAll = lines?.filter((line) => line.startsWith('<uses-permission '));
  expect(forAll).toEqual([1, 2].map(() => expect.stringContaining('tools:node="replace"')));
});

test('Google Play offers the app to devices without a camera', async () => {
  const manifest = await read('android/app/src/main/AndroidManifest.xml');
  // Google Play concludes from the camera permission that the app requires both features.
  for (const feature of ['camera', 'camera.autofocus'])
    expect(manifest).toContain(`"android.hardware.${feature}" android:required="false"`);
});

test('Google’s analytics can’t request the advertising id on Android', async () => {
  const manifest = await read('android/app/src/main/AndroidManifest.xml');
  expect(manifest).toContain(
    '<uses-permission android:name="com.google.android.gms.permission.AD_ID" tools:node="remove"/>',
  );
});

test('Android’s Kotlin version suits the push service’s libraries and Expo’s compiler plugins', async () => {
  // Expo's compiler plugins exist only for certain versions of Kotlin, at present up to 2.4.20.
  expect(await read('android/gradle.properties')).toMatch(/^android\.kotlinVersion=2\.4\.(0|10|20)$/m);
});

test('all of Android’s libraries are built against the same Android version', async () => {
  const project = await read('android/build.gradle');
  // Check that all Gradle properties are set that the Bluetooth library reads. Expo's plugin sets only some of them.
  expect(project).toMatch(/apply plugin: "expo-root-project".*^ext\.compileSdk = ext\.compileSdkVersion$/ms);
  const library = await read('node_modules/react-native-ble-manager/android/build.gradle');
  for (const [, name] of library.matchAll(/safeExtGet\("(\w+Sdk)"/g))
    expect(project).toContain(`ext.${name} = `);
});

test('Android’s notifications have the app’s colour, without a setting in the push library', async () => {
  expect(await read('android/app/src/main/AndroidManifest.xml')).toMatch(
    /messaging\.default_notification_color" android:resource="@color\/notification_icon_color" tools:replace="android:resource"/,
  );
  // Check that this file doesn't refer to the app's colours. Libraries are also built separately, and then find only
  // their own colours.
  expect(await read('firebase.json')).not.toContain('@color');
});

test('a reopened Android screen ignores the link that opened it before, and handles new links', async () => {
  expect(await read('android/app/src/main/java/com/ardelun/torvel/MainActivity.kt')).toMatch(
    /isReopened = savedInstanceState != null.*intent = .*super\.onCreate\(null\).*onNewIntent.*setIntent\(intent\)/s,
  );
});
