/*
 * Checks that the table state follows exact words and otherwise stays as it was.
 */
#include "records/TableRecords.h"

#include <gtest/gtest.h>

using namespace carrom;

TEST(TableRecords, OnlyAKnownWordChangesTheTableState) {
  CarromTableData table;
  table.SetCarromState("show_info");
  EXPECT_EQ(table.tableState, ETableState::eTBLStateShowInfo);
  // Wrong letter case, no text and a trailing space are all ignored.
  for (const char* word : {"SHOW_INFO", "", "rematch "}) table.SetCarromState(word);
  EXPECT_EQ(table.tableState, ETableState::eTBLStateShowInfo);
  table.SetCarromState("rematch");
  EXPECT_EQ(table.tableState, ETableState::eTBLStateRematch);
}
