var
  Items: TList;
  Lines: TStrings;
  Number: Integer;
  Any: Variant;
begin
  try Lines.Clear; except Print(ExceptionMessage); end;     // expect: The object is nil
  Lines.Free;
  Items := TList.Create;
  Items.Add(TStringList.Create);
  Number := Items[0];
  Any := Number;
  Any.Add('found when it runs');
  Print(TStrings(Number)[0]);                               // expect: found when it runs
  Print((Items[0] is TStrings) and not (Items is TStrings) and not (Lines is TObject)); // expect: True
  Print((Items[0] as TStrings).ClassName);                  // expect: TStringList
  try TList(Number).Clear; except Print(ExceptionClassName); end;    // expect: EInvalidCast
  try TList(12345).Clear; except Print(ExceptionClassName); end;     // expect: EAccessViolation
  Items[0].Free;
  Lines := TStringList.Create;
  try TStrings(Number).Clear; except Print(ExceptionClassName); end; // expect: EAccessViolation
  Print(Items.Remove(Number) + Items.Count);                // expect: 0
end.
