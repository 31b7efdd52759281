/*
 * Sends the requests for attachments: two methods get a signed address from the app's server, one
 * puts a file at such an address, and one uploads a profile picture. A file upload takes two
 * steps, first a signed address and then `uploadAttachment` with it.
 */
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { type CallOptions } from '@/services/api/http-client';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { attachmentEndpoint, miscellaneousEndpoint } from './attachment-endpoint';

type SignedAddress = { signedURL: string };

export class AttachmentRepository {
  private readonly client = apiClient.client;

  async createAttachmentSignedURL(body: object) {
    return dataOf(await this.client.post<SignedAddress>(attachmentEndpoint.CREATE_ATTACHMENT_SIGNED_URL, body));
  }

  async getAttachmentSignedUrl(params: { filePath: string }) {
    return dataOf(await this.client.get<SignedAddress>(attachmentEndpoint.GET_ATTACHMENT_SIGNED_URL, params));
  }

  /** Straight to the storage service. Nothing when it fails. */
  async uploadAttachment(signedURL: string, contentType: string, body: Blob): Promise<unknown> {
    // A broken connection and a reply that isn't JSON both end up in the catch: they are logged
    // and give undefined, so neither reaches the caller as an error.
    try {
      const reply = await fetch(signedURL, { method: 'PUT', headers: { 'Content-Type': contentType }, body });
      return await reply.json();
    } catch (error) {
      observabilitySentry.logError(error);
      return undefined;
    }
  }

  /** Takes what `files.formPart` gives. Hands on a refusal. */
  uploadProfilePicture(file: Blob, options?: CallOptions) {
    const form = new FormData();
    form.append('file', file);
    // The reply goes back whole, without `dataOf`, which the methods for signed addresses use.
    return this.client.post<{ attachment: { referenceKey: string } }>(
      miscellaneousEndpoint.POST_UPLOAD_PROFILE_PICTURE,
      form,
      { ...options, headers: { ...options?.headers, 'Content-Type': 'multipart/form-data' } },
    );
  }
}

export const attachmentRepository = new AttachmentRepository();
