var
  Count: Integer;
  Bars: array of Integer;

procedure CountDown(var Total: Integer; Steps: Integer);
begin
  if Steps = 0 then exit;
  Total := Total + Steps;
  CountDown(Total, Steps - 1);
end;

procedure SeeAtOnce(var Value: Integer);
begin
  Value := 1;
  Print(Count);
end;

procedure Shrink(var Bar: Integer);
begin
  SetLength(Bars, 0);
  Bar := 5;
end;

function Cut(Length: Double; const Left, Right: Double = 45; Mark: String = 'x'): String;
begin
  Cut := Format('%g %g %g %s', [Length, Left, Right, Mark]);
end;

begin
  CountDown(Count, 4);
  Print(Count);                          // expect: 10
  SeeAtOnce(Count);                      // expect: 1
  SetLength(Bars, 3);
  CountDown(Bars[2], 2);
  Inc(Bars[2]);
  Print(Bars[2]);                        // expect: 4
  CountDown(Count + 0, 2);
  Print(Count);                          // expect: 1
  try Shrink(Bars[2]); except Print(ExceptionMessage); end; // expect: Index out of range: 2
  Print(Cut(900));                       // expect: 900 45 45 x
  Print(Cut(900, 90));                   // expect: 900 90 45 x
end.
