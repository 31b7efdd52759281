/** Who works on something: screens, and work that outlasts them. It is open for as long as there is anybody. */
export class Holders {
  private readonly present = new Set<object>();

  /** `begin` is called with the first one, `letGo` after each that goes. */
  constructor(
    private readonly begin: () => void,
    private readonly letGo: () => void,
  ) {}

  hasAny = (): boolean => this.present.size > 0;

  /** Gives the operation that lets go, which may be called again. */
  hold = (): (() => void) => {
    const holder = {};
    this.present.add(holder);
    if (this.present.size === 1) this.begin();
    return () => {
      if (this.present.delete(holder)) this.letGo();
    };
  };

  during = async <Result>(work: () => Promise<Result>): Promise<Result> => {
    const letGo = this.hold();
    try {
      return await work();
    } finally {
      letGo();
    }
  };
}
