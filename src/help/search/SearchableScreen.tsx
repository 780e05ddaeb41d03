import type { ReactNode } from 'react';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { SearchBar } from '@/ui/shared/forms/SearchBar';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { SearchHelp } from './SearchHelp';
import type { HelpSearchControls } from './useSearchHelp';

interface Props {
  title: string;
  searchTitle: string;
  placeholder: string;
  search: HelpSearchControls;
  /** False if there is nothing to search. */
  hasSearch?: boolean;
  hasTips?: boolean;
  /**
   * Whether to show all results from the start, not only the first ones of each appliance. For searches in a single
   * category.
   */
  seeAllResultsByDefault?: boolean;
  /** Content of the page. Must scroll by itself. */
  children: ReactNode;
}

/** A help page with a search field above its content. */
export function SearchableScreen(props: Props) {
  const { title, searchTitle, placeholder, search, hasSearch = true, children } = props;
  return (
    <ViewWrapper
      navBar={
        <NavBar
          title={search.showSearchPage ? searchTitle : title}
          leftComponent="backButton"
          hasBorderBottom={false}
          onBackButtonPress={search.handleBackPress}
        />
      }
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      {hasSearch && (
        <SearchBar
          placeholder={placeholder}
          value={search.searchText}
          onEditStart={search.begin}
          onChangeText={search.onChangeText}
          onPressIcon={search.clearSearchText}
          onSubmitEditing={search.search}
        />
      )}
      {search.showSearchPage ? (
        <SearchHelp
          key={search.searchCount}
          searchState={search.searchState}
          searchAgain={search.searchAgain}
          hasTips={props.hasTips}
          showResults={search.showResult}
          seeAllResultsByDefault={props.seeAllResultsByDefault}
          selectedCategories={search.searchFilters}
          onPressHeaderAction={({ device_category_id }) => search.setSearchCategories([device_category_id])}
        />
      ) : (
        children
      )}
    </ViewWrapper>
  );
}
