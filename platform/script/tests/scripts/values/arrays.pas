const
  Sides = 4;
var
  Grid: array[-1..1, 2] of Integer;
  Lengths, Copied: array of Double;
  Names: array[Sides] of String;
  Any: Variant;
  Code, Other: String;

function Total(Items: array of Double): Double;
var
  i: Integer;
begin
  for i := 0 to Length(Items) - 1 do Result := Result + Items[i];
  Items[0] := 0;
end;

begin
  Grid[-1, 1] := 7;
  Print(Format('%d %d %d', [Grid[-1, 1], Grid[0][1], Length(Names)])); // expect: 7 0 4
  try Grid[0, 2] := 1; except Print(ExceptionMessage); end;            // expect: Index out of range: 2
  try Print(Lengths[0]); except Print(ExceptionClassName); end;        // expect: ERangeError

  SetLength(Lengths, 2);
  Lengths[0] := 600;
  Copied := Lengths;
  Copied[0] := 1;
  SetLength(Lengths, Length(Lengths) + 1);
  Lengths[2] := '0.5' * 1;
  Print(Total(Lengths));                 // expect: 600.5
  Print(Format('%.0f %.0f', [Lengths[0], Lengths[1]])); // expect: 600 0

  Any := VarArrayCreate([1, 2, 5, 6], varVariant);
  Any[2, 6] := 'oak';
  Any[1, 5] := Any;
  Print(Any[1, 5][2, 6][1] + VarToStr(Any[1, 6])); // expect: o

  Code := 'toc';
  Other := Code;
  Code[1] := 'T';
  Code := Code + '-' + Code;
  Print(Code + ' ' + Other);             // expect: Toc-Toc toc
end.
