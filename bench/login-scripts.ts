/**
 * Bytes of the scripts with which the login page takes its first letter, and with which an audit shows its question when
 * its address is opened anew: as sent, and unpacked. `cold-load.bench.ts` fails when they grow by more than
 * 2 %, so that no feature makes everybody wait for it: import late what only its own screens need. Write the new figures
 * here when they have become smaller, and when the page itself needs more; the commit then says what for.
 */
export const loginScripts = { packed: 374_015, size: 1_609_889 };
export const auditScripts = { packed: 407_597, size: 1_749_856 };
