// Do the shells grow higher faster than longer? Open shells.dat, select all, and press Run.
// A slope of ln Height on ln Length above 1 says that they do.
const Missing = 2147483647;

cleartext;
cleargraphic;
data := spreadsheet_array;
groups := spreadsheet_groups(1);
colours := [blue, brown, green];
x := arrln(column(data, 1));

for g := 1 to 3 do
begin
  y := arrln(column(data, 3));
  for i := 1 to nrows(y) do
    if groups[i] <> g then y[i] := Missing;
  fit := linfit(x, y);
  WriteLn('Habitat ', g, ': slope ', fit[1]:0:3, ', standard error ', fit[3]:0:3);
  drawpoints(x, y, colours[g]);
  drawline(2.7, fit[1] * 2.7 + fit[2], 3.4, fit[1] * 3.4 + fit[2], colours[g])
end
