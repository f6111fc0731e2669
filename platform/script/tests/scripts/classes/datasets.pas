var
  Table: TTable;
  Code: TField;
  Mark: Variant;

procedure AddRow(ACode: String; Length: Variant);
begin
  Table.Append;
  Code.AsString := ACode;
  Table.FieldByName('length').Value := Length;
  Table.Post;
end;

begin
  Table := TTable.Create;
  Table.FieldDefs.Add('Code', ftString, 10);
  Table.FieldDefs.Add('Length', ftFloat);
  Table.CreateDataSet;
  Code := Table.Fields[0];
  AddRow('T70', 1206.5);
  AddRow('C70', Null);
  Mark := Table.GetBookmark;
  AddRow('B70', 800);

  Table.IndexFieldNames := 'Code';
  Table.Filter := 'Length > 0';
  Table.Filtered := True;
  Table.First;
  while not Table.Eof do
  begin
    Print(Code.AsString + ' ' + Table.Fields[1].AsString); // expect: B70 800
    Table.Next;                                            // expect: T70 1206.5
  end;
  Table.Filtered := False;
  Table.GotoBookmark(Mark);
  with Table.FieldByName('Length') do
    Print(IsNull and (Value = Null) and (AsFloat = 0) and (DataType = ftFloat)); // expect: True
  Print(Table.Locate('Code', 't', 0));                                // expect: False
  Print(Table.Locate('Code', 't', loCaseInsensitive + loPartialKey)); // expect: True
  Print(Table.Locate('Code;Length', ['B70', 800], []));               // expect: True

  // A field outlives neither its column nor its table.
  Table.Close;
  try Print(Code.AsString); except Print(ExceptionClassName); end;    // expect: EDatabaseError
  Table.Free;
  try Print(Code.AsString); except Print(ExceptionClassName); end;    // expect: EAccessViolation
end.
