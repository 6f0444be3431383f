/** Only the Android app may close itself. */
export function isExitAvailable(): boolean {
  const { info, platform, OS_ANDROID } = connector;
  return info.os === OS_ANDROID && info.isNative && platform.hasCloseApplication();
}
