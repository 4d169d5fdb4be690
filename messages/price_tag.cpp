#include "messages/price_tag.h"

static Currency CurrencyOf(const CsvTable::Row& row) {
  const std::string type = row.Text("PRICE_TYPE");
  if (row.Text("ISPAYMENT") == "1") return Currency::RealMoney;
  if (type == "E") return Currency::EventCoin;
  return type == "C" || type == "c" ? Currency::Cash : Currency::Sp;
}

PriceTag PriceTag::Of(const CsvTable::Row& row) {
  PriceTag tag{row.Int("ITEMID"), row.Int("CID"),     row.Text("ITEMCODE"),
               row.Text("NAME"),  row.Text("WEAPON"), CurrencyOf(row)};
  const std::string duration = row.Text("DURATION_TYPE");
  if (duration == "P" || duration == "p") tag.days = row.Int("DURATION");
  tag.discount = row.Int("DISCOUNT");
  tag.isInSale = row.Text("IS_SALE") == "1";
  tag.price = row.Int(tag.isInSale ? "ISSELL" : "PRICE");
  tag.isSold = row.Text("EXPOSURE") != "0" && tag.price > 0;
  return tag;
}
