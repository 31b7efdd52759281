/*
 * Draws the photos, videos and note of one product and writes their changes back to the audit.
 * Files go through FileSection, which gets an owner object to read and set them by kind, and the
 * state of each file comes from audit.unfitFilesAtom. The note is either a button that adds one or
 * a preview, and both open the same sheet. Its unsaved text is named after the audit and the
 * product, so drafts of two products don't mix.
 */
import { useAtomValue } from 'jotai';
import NotebookPen from 'lucide-react-native/icons/notebook-pen';
import { useState } from 'react';
import { Text } from 'react-native';

import { fieldKey } from '@/audits/answering/entry-form';
import { useFieldValue } from '@/audits/answering/use-entry-form';
import { type SKUCompact } from '@/audits/stock/inventory-repository';
import { useAllowQuestionnaireAccessGallery } from '@/features/attachments/gallery-access';
import { QuestionnaireAttachmentButton } from '@/features/attachments/questionnaire-attachment-button';
import { FileSection } from '@/features/camera/file-section';
import { useStockAudit } from '@/features/inventory/stock-audit-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { rootStateStore } from '@/services/stores/root-state-store';
import { color } from '@/ui';

import { look } from './look';
import { InventoryNotePreview } from './note-preview';
import { InventoryNoteSheet } from './note-sheet';

/**
 * No documents here: the owner below answers an empty list for that kind and ignores attempts to
 * set it.
 */
const limits = { photos: 3, videos: 1, documents: 0 };

interface Props {
  product: SKUCompact;
  place: number;
}

/** Photos, a video and a note about one product. */
export function ProductAttachments({ product, place }: Props) {
  const { LL } = useI18nContext();
  const reasons = LL.inventory.review.attachmentValidation;
  const audit = useStockAudit();
  const photos = useFieldValue<string[]>(['skuDetails', place, 'photos']) ?? [];
  const videos = useFieldValue<string[]>(['skuDetails', place, 'videos']) ?? [];
  // A note of spaces alone counts as none, so the button to add one is shown and not an empty
  // preview.
  const note = useFieldValue<string>(['skuDetails', place, 'note'])?.trim() ?? '';
  // Looked up by the path of a file, with 'lost' and 'refused' as the answers used below.
  const unfitFiles = useAtomValue(audit.unfitFilesAtom, { store: rootStateStore });
  /** Nothing until somebody wants the sheet: most cards never draw it. */
  const [isWriting, setIsWriting] = useState<boolean>();
  // Deleting a note takes this way too, with an empty text. The other fields of the entry are
  // carried over.
  const setNote = (text: string) => audit.changeProduct(place, (entry) => ({ ...entry, note: text }));
  // A kind without files gives false and is filtered out: two photos and no video read "Photos
  // (2/3)", and with neither the line isn't drawn at all.
  const counts = [
    photos.length > 0 && `Photos (${photos.length}/${limits.photos})`,
    videos.length > 0 && `Videos (${videos.length}/${limits.videos})`,
  ];
  return (
    <>
      {counts.some(Boolean) && <Text style={look.caption}>{counts.filter(Boolean).join('   ')}</Text>}
      <FileSection
        owner={{
          name: fieldKey(['skuDetails', place]),
          base: audit.getFileBase(place),
          report: audit,
          // Reads the form at the moment of the call, not the photos and videos of this drawing,
          // so a caller that holds on to the owner doesn't work from an old list.
          getFiles: (kind) => (kind === 'documents' ? [] : (audit.form.getValue(['skuDetails', place, kind]) ?? [])),
          setFiles: (kind, files) => kind !== 'documents' && audit.setFiles(place, kind, files),
        }}
        files={{ photos, videos, documents: [] }}
        limits={limits}
        isGalleryAllowed={useAllowQuestionnaireAccessGallery(undefined)}
        isMissing={(path) => unfitFiles[path] === 'lost'}
        isRefused={(path) => unfitFiles[path] === 'refused'}
        problemOf={(path) => {
          // A refusal goes before the file being elsewhere, so one text is shown if both hold. A
          // lost file gets no text from here for being lost; isMissing reports it.
          if (unfitFiles[path] === 'refused') return reasons.fileRefused();
          return audit.isElsewhere(path) ? reasons.fileElsewhere() : undefined;
        }}
        asksBeforeDeletion
        videosStartPaused
      >
        {!note && (
          <QuestionnaireAttachmentButton
            testID="audit-add-notes"
            label={LL.inventory.audit.addNote()}
            icon={<NotebookPen color={color.primary600} />}
            onPress={() => setIsWriting(true)}
          />
        )}
      </FileSection>
      {!!note && <InventoryNotePreview note={note} onEdit={() => setIsWriting(true)} onDelete={() => setNote('')} />}
      {isWriting !== undefined && (
        <InventoryNoteSheet
          productName={product.name}
          draft={`note/${audit.id}/${product._id}`}
          note={note}
          isOpen={isWriting}
          onClose={() => setIsWriting(false)}
          onSave={setNote}
        />
      )}
    </>
  );
}
