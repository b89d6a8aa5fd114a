/*
 * Limits an assessment's banner to JPEG, PNG or GIF images of at most 2,000,000 bytes and exactly
 * 309 by 173 pixels.
 */
import type { FileRule } from '#core/file-rule';

export const bannerRule: FileRule = {
  moduleName: 'ASSESSMENT',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif'],
  otherType: 'Please select valid image.',
  bytes: {
    most: 2_000_000,
    message: "Selected image size can't be greater than the defined size.",
  },
  pixels: { exactly: { width: 309, height: 173 }, message: 'BANNER_SIZE_WRONG' },
};
