// Builds the release app and makes the Android and iOS projects anew. Whatever they need is written here, not in them.
import { spawnSync } from 'node:child_process'
import { appendFileSync, cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { build, loadEnv } from 'vite'

const read = (file) => readFileSync(file, 'utf8')
const remove = (path) => rmSync(path, { recursive: true, force: true })

const { version, dependencies } = JSON.parse(read('package.json'))
const [major, minor, patch] = version.split('.').map((piece) => Number.parseInt(piece, 10))
/** The stores want a whole number that grows with each version. */
const buildNumber = major * 1_000_000 + minor * 1000 + patch

const SCAN_REASON = '为了识别二维码信息, 我们需要申请您设备的摄像头权限'
const LOCATION_REASON = '为了在理货凭证上记录货柜所在地点, 我们需要申请您设备的位置权限'
const UPLOAD_REASON = '为了上传商品图片和发布信息图片视频等, 我们需要申请您设备的相机和存储权限'

/** Any ids that the Xcode project doesn't use yet. */
const MANIFEST_ID = 'A11CE0000000000000000001'
const BUNDLED_MANIFEST_ID = 'A11CE0000000000000000002'

/** The Capacitor tool needs a newer Node than the project does, so both are fetched for this run. */
function cap(...args) {
  const packages = ['-p', 'node@24', '-p', `@capacitor/cli@${dependencies['@capacitor/core']}`]
  const options = { stdio: 'inherit', shell: process.platform === 'win32' }
  const { status } = spawnSync('npx', ['-y', '--loglevel=error', ...packages, 'cap', ...args], options)
  if (status !== 0) throw new Error(`"cap ${args.join(' ')}" failed`)
}

/** Fails where a text is missing, so that a new template can't lose a setting unseen. "$&" is the text found. */
function edit(file, replacements) {
  let text = read(file)
  for (const [found, replacement] of Object.entries(replacements)) {
    if (!text.includes(found)) throw new Error(`${file} no longer holds ${found}`)
    text = text.replaceAll(found, replacement)
  }
  writeFileSync(file, text)
}

function makeAndroid() {
  cap('add', 'android')
  const main = 'android/app/src/main'
  edit(`${main}/AndroidManifest.xml`, {
    'android:allowBackup="true"': 'android:allowBackup="false" android:dataExtractionRules="@xml/no_transfer"',
    'android:roundIcon="@mipmap/ic_launcher_round"': '',
    'android:name=".MainActivity"': '$& android:screenOrientation="fullUser"',
    '</manifest>': `    <uses-permission android:name="android.permission.CAMERA" />
    <uses-permission android:name="android.permission.RECORD_AUDIO" />
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
    <uses-permission android:name="android.permission.POST_NOTIFICATIONS" />
    <uses-permission android:name="android.permission.READ_EXTERNAL_STORAGE" android:maxSdkVersion="32" />
    <uses-permission android:name="android.permission.WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="29" />
    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <uses-feature android:name="android.hardware.microphone" android:required="false" />
    <queries>
        <intent><action android:name="android.media.action.IMAGE_CAPTURE" /></intent>
        <intent><action android:name="android.media.action.VIDEO_CAPTURE" /></intent>
    </queries>
$&`,
  })
  edit('android/app/build.gradle', {
    'versionCode 1': `versionCode ${buildNumber}`,
    'versionName "1.0"': `versionName "${version}"`,
  })

  // Our icon, start screen and light theme take the place of the template's.
  for (const folder of readdirSync(`${main}/res`))
    if (/^(drawable|mipmap)/.test(folder)) remove(`${main}/res/${folder}`)
  remove(`${main}/res/values/ic_launcher_background.xml`)
  cpSync('scripts/phone/res', `${main}/res`, { recursive: true })
}

function makeIos() {
  cap('add', 'ios')
  const app = 'ios/App/App'
  const entries = Object.entries({
    NSCameraUsageDescription: `${SCAN_REASON}；${UPLOAD_REASON}`,
    NSPhotoLibraryUsageDescription: UPLOAD_REASON,
    NSPhotoLibraryAddUsageDescription: '为了将图片和视频保存到相册, 我们需要申请您设备的相册权限',
    NSMicrophoneUsageDescription: '为了拍摄带声音的视频, 我们需要申请您设备的麦克风权限',
    NSLocationWhenInUseUsageDescription: LOCATION_REASON,
    NSLocationAlwaysAndWhenInUseUsageDescription: LOCATION_REASON,
    NSBluetoothAlwaysUsageDescription: '为了连接小票打印机打印备货单, 我们需要申请您设备的蓝牙权限',
    UIUserInterfaceStyle: 'Light',
  }).map(([key, text]) => `<key>${key}</key>\n\t<string>${text}</string>\n\t`)
  edit(`${app}/Info.plist`, {
    '<key>LSRequiresIPhoneOS</key>': `${entries.join('')}$&`,
    '<string>en</string>': '<string>zh_CN</string>',
    '<key>UISupportedInterfaceOrientations</key>\n\t<array>':
      '$&\n\t\t<string>UIInterfaceOrientationPortraitUpsideDown</string>',
  })
  edit('ios/App/App.xcodeproj/project.pbxproj', {
    'MARKETING_VERSION = 1.0;': `MARKETING_VERSION = ${version};`,
    'CURRENT_PROJECT_VERSION = 1;': `CURRENT_PROJECT_VERSION = ${buildNumber};`,
    // The privacy manifest: as a file, as a member of the app's folder, and among what is bundled.
    '/* End PBXFileReference section */': `\t\t${MANIFEST_ID} = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };\n$&`,
    '/* End PBXBuildFile section */': `\t\t${BUNDLED_MANIFEST_ID} = {isa = PBXBuildFile; fileRef = ${MANIFEST_ID}; };\n$&`,
    '/* Assets.xcassets */,': `$&\n\t\t\t\t${MANIFEST_ID},`,
    '/* Assets.xcassets in Resources */,': `$&\n\t\t\t\t${BUNDLED_MANIFEST_ID},`,
  })
  cpSync('scripts/phone/PrivacyInfo.xcprivacy', `${app}/PrivacyInfo.xcprivacy`)

  // Appended, since a file of its own would have to be entered in the Xcode project.
  appendFileSync(`${app}/AppDelegate.swift`, `\n${read('scripts/phone/Additions.swift')}`)
  edit(`${app}/SceneDelegate.swift`, { 'CAPBridgeViewController()': 'AppViewController()' })

  cpSync('scripts/phone/AppIcon.png', `${app}/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`)
  const splash = `${app}/Assets.xcassets/Splash.imageset`
  remove(splash)
  cpSync('src/static/images/logo.svg', `${splash}/logo.svg`)
  edit(`${splash}/logo.svg`, { '<svg': '$& width="72" height="72"' })
  const images = [{ idiom: 'universal', filename: 'logo.svg' }]
  writeFileSync(`${splash}/Contents.json`, JSON.stringify({ images, info: { version: 1, author: 'xcode' } }))
  edit(`${app}/Base.lproj/LaunchScreen.storyboard`, {
    'contentMode="scaleAspectFill"': 'contentMode="center"',
    'width="1366" height="1366"': 'width="72" height="72"',
    'systemColor="systemBackgroundColor"':
      'red="0.961" green="0.961" blue="0.961" alpha="1" colorSpace="custom" customColorSpace="sRGB"',
  })
}

await build({ logLevel: 'warn' })
remove('android')
remove('ios')
makeAndroid()
makeIos()

console.log(`\nQuellmark ${version}: open android/ in Android Studio and ios/App/App.xcodeproj in Xcode.`)
if (!loadEnv('production', '.').VITE_BASE_URL?.startsWith('https://')) {
  console.warn('Warning: VITE_BASE_URL is no https address, so this app reaches no back end. See .env.example.')
}
