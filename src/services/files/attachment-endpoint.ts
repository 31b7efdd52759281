/*
 * Holds the server paths for files and video tutorials; creating and getting a signed address
 * share one path, and the HTTP method tells them apart.
 */
import { pathSegment } from '@/services/api/path-segment';

export const attachmentEndpoint = {
  CREATE_ATTACHMENT_SIGNED_URL: '/v1.0/miscellaneous/upload-file/report/signed-url',
  GET_ATTACHMENT_SIGNED_URL: '/v1.0/miscellaneous/upload-file/report/signed-url',
};

export const miscellaneousEndpoint = {
  GET_MISCELLANEOUS_VIDEO_TUTORIAL: ({ locale }: { locale: string }) =>
    `/v1.0/miscellaneous/video-tutorial/app/${pathSegment(locale)}`,
  POST_UPLOAD_PROFILE_PICTURE: '/v1.0/miscellaneous/upload-file/attachment',
};
