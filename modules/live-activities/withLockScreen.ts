import type { ExpoConfig } from 'expo/config';
import { type ConfigPlugin, withXcodeProject, type XcodeProject } from 'expo/config-plugins';

const NAME = 'LockScreen';

const FOLDER = '../modules/live-activities';
const SOURCES = [
  `${FOLDER}/ios/LiveActivityAttributes.swift`,
  `${FOLDER}/widget/CookActivity.swift`,
  `${FOLDER}/widget/CookContent.swift`,
];
const TEXTS = `${FOLDER}/widget/Localizable.xcstrings`;

/** Adds the extension that renders live activities on an iPhone's lock screen. */
export function addLockScreen(project: XcodeProject, config: ExpoConfig) {
  // Do nothing if the project already has the extension's target. Its name has no quotes if CocoaPods has rewritten the
  // project.
  if ([NAME, `"${NAME}"`].some((name) => project.findTargetKey(name))) return;
  // Create these lists if they are missing. Otherwise the app's target wouldn't depend on the extension.
  const { objects } = project.hash.project;
  objects.PBXTargetDependency ??= {};
  objects.PBXContainerItemProxy ??= {};
  const { uuid, pbxNativeTarget } = project.addTarget(NAME, 'app_extension');

  project.addBuildPhase(SOURCES, 'PBXSourcesBuildPhase', 'Sources', uuid);
  project.addBuildPhase([], 'PBXFrameworksBuildPhase', 'Frameworks', uuid);
  project.addBuildPhase([TEXTS], 'PBXResourcesBuildPhase', 'Resources', uuid);
  for (const path of [...SOURCES, TEXTS]) {
    const file = project.hasFile(path);
    file.fileEncoding = 4;
    // Delete the undefined type, which would be written as the text "undefined".
    delete file.explicitFileType;
    if (path === TEXTS) file.lastKnownFileType = 'text.json.xcstrings';
  }
  const group = project.addPbxGroup([...SOURCES, TEXTS], NAME, '""');
  const { mainGroup } = project.getFirstProject().firstProject;
  project.getPBXGroupByKey(mainGroup).children.push({ value: group.uuid, comment: NAME });

  const settings = {
    APPLICATION_EXTENSION_API_ONLY: 'YES',
    CURRENT_PROJECT_VERSION: `"${config.ios?.buildNumber ?? '1'}"`,
    GENERATE_INFOPLIST_FILE: 'YES',
    INFOPLIST_FILE: `"${FOLDER}/widget/Info.plist"`,
    INFOPLIST_KEY_CFBundleDisplayName: `"${config.name}"`,
    IPHONEOS_DEPLOYMENT_TARGET: '16.4',
    MARKETING_VERSION: `"${config.version}"`,
    PRODUCT_BUNDLE_IDENTIFIER: `"${config.ios?.bundleIdentifier}.LiveActivities"`,
    SWIFT_VERSION: '5.0',
    TARGETED_DEVICE_FAMILY: '"1,2"',
  };
  const { buildConfigurations } = project.pbxXCConfigurationList()[pbxNativeTarget.buildConfigurationList];
  for (const { value } of buildConfigurations) {
    Object.assign(project.pbxXCBuildConfigurationSection()[value].buildSettings, settings);
  }

  // Embed the extension before the push service's script runs. That script reads the packed app, so Xcode would report
  // a dependency cycle.
  const { buildPhases } = project.getFirstTarget().firstTarget;
  const embedding = buildPhases.findIndex(({ comment }: { comment: string }) => comment === 'Copy Files');
  buildPhases.unshift(...buildPhases.splice(embedding, 1));
}

export const withLockScreen: ConfigPlugin = (config) =>
  withXcodeProject(config, (mod) => {
    addLockScreen(mod.modResults, config);
    return mod;
  });
