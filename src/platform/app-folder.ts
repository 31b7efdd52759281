import { Directory, Paths } from 'expo-file-system';

/**
 * One of the folders that the app keeps for itself. iPhones show its documents in "Files", where a person could delete
 * unsent work, but nothing whose name begins with a dot.
 */
export const getAppFolder = (name: string) => new Directory(Paths.document, '.app-data', name);
