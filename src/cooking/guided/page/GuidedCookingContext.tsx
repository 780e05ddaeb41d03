import { createContext, type ReactNode, useContext, useMemo, useState } from 'react';

/** The dialogs that the page itself opens, one at a time. */
export const GCModalVariantEnum = { Ingredient: 'ingredient', Connectivity: 'connectivity' } as const;
type GCModalVariant = (typeof GCModalVariantEnum)[keyof typeof GCModalVariantEnum];

interface GuidedCookingPage {
  /** The step that is shown, from 0. */
  currentStepIndex: number;
  ingredientModalIsOpen: boolean;
  connectivityModalIsOpen: boolean;
  /** The page moves the carousel, and no finger. */
  snapCarouselLoading: boolean;
  /** It was opened to go on at a later step, which somebody still has to confirm. */
  isJumpStart: boolean;
  setCurrentStepIndex(index: number): void;
  setSnapCarouselLoading(isLoading: boolean): void;
  setJumpStart(isJumpStart: boolean): void;
  openModal(variant: GCModalVariant): void;
  closeModal(): void;
}

const nothing = () => undefined;

/** What only the parts of one guided page share. */
export const GuidedCookingContext = createContext<GuidedCookingPage>({
  currentStepIndex: 0,
  ingredientModalIsOpen: false,
  connectivityModalIsOpen: false,
  snapCarouselLoading: false,
  isJumpStart: false,
  setCurrentStepIndex: nothing,
  setSnapCarouselLoading: nothing,
  setJumpStart: nothing,
  openModal: nothing,
  closeModal: nothing,
});
export const useGuidedCookingPage = () => useContext(GuidedCookingContext);

interface Props {
  isJumpStart?: boolean;
  /** The step that shows first. */
  stepIndex?: number;
  children: ReactNode;
}

export function GuidedCookingProvider({ isJumpStart: isAsked = false, stepIndex = 0, children }: Props) {
  const [modal, setModal] = useState<GCModalVariant>();
  const [currentStepIndex, setCurrentStepIndex] = useState(stepIndex);
  const [snapCarouselLoading, setSnapCarouselLoading] = useState(false);
  const [isJumpStart, setJumpStart] = useState(isAsked);
  const [wasAsked, setWasAsked] = useState(isAsked);
  if (wasAsked !== isAsked) {
    setWasAsked(isAsked);
    if (isAsked) setJumpStart(true);
  }
  const page = useMemo(
    () => ({
      currentStepIndex,
      ingredientModalIsOpen: modal === GCModalVariantEnum.Ingredient,
      connectivityModalIsOpen: modal === GCModalVariantEnum.Connectivity,
      snapCarouselLoading,
      isJumpStart,
      setCurrentStepIndex,
      setSnapCarouselLoading,
      setJumpStart,
      openModal: setModal,
      closeModal: () => setModal(undefined),
    }),
    [currentStepIndex, modal, snapCarouselLoading, isJumpStart],
  );
  return <GuidedCookingContext.Provider value={page}>{children}</GuidedCookingContext.Provider>;
}
