import apiClient from '@/services/api/api-client';
import { failureText } from '@/services/api/envelope';
import { type ApiResponse } from '@/services/api/http-client';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { attachmentEndpoint, miscellaneousEndpoint } from './attachment-endpoint';

type SignedAddress = { signedURL: string };

function orFail<Data>(reply: ApiResponse<Data>): ApiResponse<Data> {
  if (reply.problem) throw new Error(failureText(reply.data) ?? reply.problem);
  return reply;
}

export class AttachmentRepository {
  private readonly client = apiClient.client;

  async createAttachmentSignedURL(body: object) {
    return orFail(await this.client.post<SignedAddress>(attachmentEndpoint.CREATE_ATTACHMENT_SIGNED_URL, body));
  }

  async getAttachmentSignedUrl(params: { filePath: string }) {
    return orFail(await this.client.get<SignedAddress>(attachmentEndpoint.GET_ATTACHMENT_SIGNED_URL, params));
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
