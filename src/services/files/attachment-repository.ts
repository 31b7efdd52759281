import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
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
    try {
      const reply = await fetch(signedURL, { method: 'PUT', headers: { 'Content-Type': contentType }, body });
      return await reply.json();
    } catch (error) {
      observabilitySentry.logError(error);
      return undefined;
    }
  }

  /** A phone names the file, a browser holds it. Hands on a refusal. */
  uploadProfilePicture(file: Blob | { uri: string; type: string; name: string }) {
    const form = new FormData();
    form.append('file', file as Blob);
    return this.client.post<{ attachment: { referenceKey: string } }>(
      miscellaneousEndpoint.POST_UPLOAD_PROFILE_PICTURE,
      form,
      { headers: { 'Content-Type': 'multipart/form-data' } },
    );
  }
}

export const attachmentRepository = new AttachmentRepository();
