import { createContext, type ReactNode, useCallback, useContext, useMemo, useState } from 'react';

/** The dialogs that the page itself opens, one at a time. */
export const GCModalVariantEnum = { Ingredient: 'ingredient', Connectivity: 'connectivity' } as const;
type GCModalVariant = (typeof GCModalVariantEnum)[keyof typeof GCModalVariantEnum];

interface GuidedCookingPage {
  /** The step that is shown, from 0. */
  currentStepIndex: number;
  /** The step itself, also while the cooker's stage stands before it. */
  isPastStage: boolean;
  ingredientModalIsOpen: boolean;
  connectivityModalIsOpen: boolean;
  /** The page moves the carousel, and no finger. */
  snapCarouselLoading: boolean;
  /** It was opened to go on at a later step, which somebody still has to confirm. */
  isJumpStart: boolean;
  /** Somebody was asked on this visit what the recipe shall cook with. */
  wasAskedForAppliance: boolean;
  setCurrentStepIndex(index: number, isPastStage?: boolean): void;
  setSnapCarouselLoading(isLoading: boolean): void;
  setJumpStart(isJumpStart: boolean): void;
  noteApplianceQuestion(): void;
  openModal(variant: GCModalVariant): void;
  closeModal(): void;
}

const nothing = () => undefined;

/** What only the parts of one guided page share. */
export const GuidedCookingContext = createContext<GuidedCookingPage>({
  currentStepIndex: 0,
  isPastStage: false,
  ingredientModalIsOpen: false,
  connectivityModalIsOpen: false,
  snapCarouselLoading: false,
  isJumpStart: false,
  wasAskedForAppliance: false,
  setCurrentStepIndex: nothing,
  setSnapCarouselLoading: nothing,
  setJumpStart: nothing,
  noteApplianceQuestion: nothing,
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
  // A person who wants to begin at a step has chosen that step, and not the cooker's stage.
  const [place, setPlace] = useState({ stepIndex, isPastStage: isAsked });
  const setCurrentStepIndex = useCallback(
    (index: number, isPastStage = false) =>
      setPlace((last) =>
        last.stepIndex === index && last.isPastStage === isPastStage
          ? last
          : { stepIndex: index, isPastStage },
      ),
    [],
  );
  const [snapCarouselLoading, setSnapCarouselLoading] = useState(false);
  const [isJumpStart, setJumpStart] = useState(isAsked);
  const [wasAskedForAppliance, setAskedForAppliance] = useState(false);
  const [wasAsked, setWasAsked] = useState(isAsked);
  if (wasAsked !== isAsked) {
    setWasAsked(isAsked);
    if (isAsked) setJumpStart(true);
  }
  const page = useMemo(
    () => ({
      currentStepIndex: place.stepIndex,
      isPastStage: place.isPastStage,
      ingredientModalIsOpen: modal === GCModalVariantEnum.Ingredient,
      connectivityModalIsOpen: modal === GCModalVariantEnum.Connectivity,
      snapCarouselLoading,
      isJumpStart,
      wasAskedForAppliance,
      setCurrentStepIndex,
      setSnapCarouselLoading,
      setJumpStart,
      noteApplianceQuestion: () => setAskedForAppliance(true),
      openModal: setModal,
      closeModal: () => setModal(undefined),
    }),
    [place, modal, snapCarouselLoading, isJumpStart, wasAskedForAppliance, setCurrentStepIndex],
  );
  return <GuidedCookingContext.Provider value={page}>{children}</GuidedCookingContext.Provider>;
}
