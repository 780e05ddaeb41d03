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

/** An iPhone draws live activities in a program of their own, which lies in the app. */
export function addLockScreen(project: XcodeProject, config: ExpoConfig) {
  // CocoaPods writes the project anew, and names without quotes.
  if ([NAME, `"${NAME}"`].some((name) => project.findTargetKey(name))) return;
  // Without these lists the app wouldn't wait for the program that it takes in.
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
    // What is left open would be written as the type "undefined".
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

  // The push service's script reads the app as it is packed. What is packed only after it would close a circle.
  const { buildPhases } = project.getFirstTarget().firstTarget;
  const embedding = buildPhases.findIndex(({ comment }: { comment: string }) => comment === 'Copy Files');
  buildPhases.unshift(...buildPhases.splice(embedding, 1));
}

export const withLockScreen: ConfigPlugin = (config) =>
  withXcodeProject(config, (mod) => {
    addLockScreen(mod.modResults, config);
    return mod;
  });
