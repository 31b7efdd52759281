/**
 * When a request is given up: somebody waits for it, and on a bad line it may hang for ever. A large body takes its time
 * where the network is slow. `least`, in milliseconds, is what the server and its reply may need.
 */
export const patience = (body: object, least: number) => ({ timeout: least + JSON.stringify(body).length / 5 });
