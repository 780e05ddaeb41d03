import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { cp, mkdtemp, readFile, rm, symlink, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { extname, join, resolve } from 'node:path';
import { promisify } from 'node:util';
import { IOSConfig } from 'expo/config-plugins';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addLockScreen } from '../modules/live-activities/withLockScreen.ts';

/** All that the projects for Android Studio and Xcode are made of. */
const SOURCES = ['app.json', 'app.config.ts', 'package.json', 'firebase.json', 'modules', 'src/assets/app'];

/** As the push service gives them out. */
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
  const env = { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };
  await promisify(execFile)(process.execPath, [expo, 'prebuild', '--no-install'], { cwd: folder, env });
});
afterAll(() => rm(folder, { recursive: true, force: true }));

const read = (path: string) => readFile(join(folder, path), 'utf8');

test('An iPhone opens the push service at its start', async () => {
  expect(await read('ios/Torvel/AppDelegate.swift')).toMatch(
    /didFinishLaunchingWithOptions[^}]*FirebaseApp\.configure\(\)[^}]*return super/,
  );
});

test('An iPhone’s app brings the program that draws live activities, packed before the push service reads the app', () => {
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

test('The program that draws live activities is added once, also to a project that CocoaPods has written anew', () => {
  const project = IOSConfig.XcodeUtils.getPbxproj(folder);
  const readTargets = () => IOSConfig.Target.getNativeTargets(project).map(([, target]) => target);
  for (const target of readTargets()) target.name = target.name.replaceAll('"', '');
  addLockScreen(project, { name: 'Torvel', slug: 'torvel' });
  expect(readTargets().map(({ name }) => name)).toEqual(['Torvel', 'LockScreen']);
});

test('Google’s libraries are built into the iPhone’s app once', async () => {
  expect(await read('ios/Podfile')).toContain("$RNGoogleSigninDependencyManager = 'spm'");
});

test('Anybody can sign the app for an own iPhone', async () => {
  expect(await read('ios/Torvel/Torvel.entitlements')).not.toContain('critical-alerts');
});

test('An iPhone says in both languages what it asks for, also why libraries name the location', async () => {
  const asked = (await read('ios/Torvel/Info.plist')).match(/NS\w+UsageDescription/g) ?? [];
  expect(asked).toContain('NSLocationWhenInUseUsageDescription');
  const french = await read('ios/Torvel/Supporting/fr-CA.lproj/InfoPlist.strings');
  for (const name of asked) expect(french).toMatch(new RegExp(`"${name}" = ".+"`));
});

test('Android asks for the location only where Bluetooth needs it', async () => {
  const lines = (await read('android/app/src/main/AndroidManifest.xml')).match(
    /<uses-permission.*LOCATION.*>/g,
  );
  for (const line of lines ?? []) expect(line).toContain('android:maxSdkVersion="30"');
  // Expo's build takes the limit away when a library asks for the same without one, unless its line is replaced.
  const forAll = lines?.filter((line) => line.startsWith('<uses-permission '));
  expect(forAll).toEqual([1, 2].map(() => expect.stringContaining('tools:node="replace"')));
});

test('Android keeps Google’s analytics from asking for the advertising id', async () => {
  const manifest = await read('android/app/src/main/AndroidManifest.xml');
  expect(manifest).toContain(
    '<uses-permission android:name="com.google.android.gms.permission.AD_ID" tools:node="remove"/>',
  );
});

test('Android’s code is compiled by a Kotlin that reads the push service’s libraries and that Expo extends', async () => {
  // Expo's additions to the compiler come for single versions of Kotlin: those that it uses by now end with 2.4.20.
  expect(await read('android/gradle.properties')).toMatch(/^android\.kotlinVersion=2\.4\.(0|10|20)$/m);
});

test('Android’s libraries are all built against the same Android', async () => {
  const project = await read('android/build.gradle');
  // The names that Expo's plugin sets, and those that the Bluetooth library reads, which has to find them set.
  expect(project).toMatch(/apply plugin: "expo-root-project".*^ext\.compileSdk = ext\.compileSdkVersion$/ms);
  const library = await read('node_modules/react-native-ble-manager/android/build.gradle');
  for (const [, name] of library.matchAll(/safeExtGet\("(\w+Sdk)"/g))
    expect(project).toContain(`ext.${name} = `);
});

test('The colour of Android’s notifications is the app’s, and the push library needn’t know it', async () => {
  expect(await read('android/app/src/main/AndroidManifest.xml')).toMatch(
    /messaging\.default_notification_color" android:resource="@color\/notification_icon_color" tools:replace="android:resource"/,
  );
  // A library that is assembled by itself finds only its own colours.
  expect(await read('firebase.json')).not.toContain('@color');
});

test('Android forgets a link once the screen that it opened is opened again, and keeps what opens it then', async () => {
  expect(await read('android/app/src/main/java/com/ardelun/torvel/MainActivity.kt')).toMatch(
    /isReopened = savedInstanceState != null.*intent = .*super\.onCreate\(null\).*onNewIntent.*setIntent\(intent\)/s,
  );
});
