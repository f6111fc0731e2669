var
  List, Other: TStringList;
  Count, Place: Integer;
begin
  List := TStringList.Create;
  List.Text := 'b=1'#13'A=x=y'#10#13#10'c';
  Print(List.CommaText);                 // expect: b=1,A=x=y,,c
  List.Values['B'] := '';
  List.Values['d'] := 'say "so"';
  Print(List.Values['a'] + List.Names[2] + List.Names[0]); // expect: x=yA
  Print(List.CommaText);                 // expect: A=x=y,,c,"d=say ""so"""
  Other := TStringList.Create;
  Other.CommaText := List.CommaText + ' e , f,';
  Print(Format('%d %s', [Other.Count, Other[3]])); // expect: 7 d=say "so"

  // The last object of a `with` comes first, and its members before the script's names.
  with Other, List do
  begin
    Clear;
    Sorted := True;
    AddObject('toc', Other);
    Print(Add('Cercevea') + Add('TOC') * 10 + Count * 100); // expect: 210
    Print(Find('prag', Place) or (Place <> 1));             // expect: False
    Duplicates := dupAccept;
    Add('toc');
    Print(TStringList(Objects[IndexOfObject(Other)]).Count + Count); // expect: 10
    try Insert(0, 'z'); except Print('sorted'); end;        // expect: sorted
  end;
  TPersistent(Other).Assign(List);
  Print(Other.CommaText);                // expect: Cercevea,toc,toc
  try Other[3] := ''; except Print(ExceptionMessage); end;  // expect: List index out of bounds (3)
end.
