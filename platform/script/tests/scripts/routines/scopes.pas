function IsEven(n: Integer): Boolean; forward;

function IsOdd(n: Integer): Boolean;
begin
  if n > 0 then Result := IsEven(n - 1);
end;

function IsEven(n: Integer): Boolean;
begin
  Result := (n = 0) or IsOdd(n - 1);
end;

// Each call has its own Mark, and the nested routines see the right one.
function Nest(Depth: Integer): String;
var
  Mark: String = IntToStr(Depth);

  procedure Note;
  begin
    Mark := Mark + '!';
  end;

  function Inner(Again: Boolean): String;
    procedure Innermost;
    begin
      Note;
    end;
  begin
    Innermost;
    if Again then Result := Inner(False) else if Depth > 0 then Result := Nest(Depth - 1);
  end;

begin
  Result := Inner(True) + Mark;
end;

function Pos(a, b: Integer): Integer;
const
  Gap: Double = a + 1;
var
  x, y: Integer = b * 2;
begin
  Result := Round(Gap) + x + y;
end;

begin
  Print(IsOdd(7));                       // expect: True
  Print(IsOdd(8));                       // expect: False
  Print(Nest(2));                        // expect: 0!!1!!2!!
  Print(Pos(1, 10));                     // expect: 42
end.
