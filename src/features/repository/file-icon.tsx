import File from 'lucide-react-native/icons/file';
import FileImage from 'lucide-react-native/icons/file-image';
import FileVideo from 'lucide-react-native/icons/file-play';
import FileSpreadsheet from 'lucide-react-native/icons/file-spreadsheet';
import FileText from 'lucide-react-native/icons/file-text';
import Folder from 'lucide-react-native/icons/folder';
import Presentation from 'lucide-react-native/icons/presentation';

import { Kind } from '@/domain/file-repository';
import { color } from '@/ui';

const office = 'application/vnd.openxmlformats-officedocument.';

const icons = [
  { types: ['application/pdf'], Icon: FileText, color: '#FF354A' },
  {
    types: ['application/msword', `${office}wordprocessingml.document`, 'text/plain'],
    Icon: FileText,
    color: '#5087EC',
  },
  {
    types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'image/bmp', 'image/webp'],
    Icon: FileImage,
    color: '#FF354A',
  },
  {
    types: ['application/vnd.ms-excel', `${office}spreadsheetml.sheet`, 'text/csv', 'text/tsv'],
    Icon: FileSpreadsheet,
    color: '#3E7D4D',
  },
  {
    types: ['application/vnd.ms-powerpoint', `${office}presentationml.presentation`],
    Icon: Presentation,
    color: '#FFB844',
  },
  { types: ['video/mp4', 'video/mpeg', 'video/webm'], Icon: FileVideo, color: '#FFB844' },
];
const unknown = { Icon: File, color: '#3E7D4D' };

/** Tells what a file is. */
export function FileIcon({ kind, mimeType = '', size = 24 }: { kind: Kind; mimeType?: string; size?: number }) {
  if (kind === Kind.FOLDER) return <Folder size={size} color={color.primary} fill={color.primary} />;
  const look = icons.find(({ types }) => types.includes(mimeType)) ?? unknown;
  return <look.Icon size={size} color={look.color} />;
}
