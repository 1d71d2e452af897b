/** The folders of the device. They always exist. */
export const devicePaths = {
  cachesDirectory: '/device/caches',
  documentDirectory: '/device/documents',
  downloadDirectory: '/device/downloads',
  externalCachesDirectory: '/device/external/caches',
  externalDirectory: '/device/external/files',
  externalStorageDirectory: '/device/external',
  libraryDirectory: '/device/library',
  mainBundle: '/device/bundle',
  picturesDirectory: '/device/pictures',
  /** The system may delete these files at any time. */
  temporaryDirectory: '/device/tmp',
};
