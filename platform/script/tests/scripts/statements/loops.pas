var
  i, j, Last: Integer;
  Seen: String;
begin
  Last := 3;
  for i := 1 to Last do
  begin
    Last := 9;
    for j := i downto 0 do
    begin
      if j = 2 then continue;
      if j = 0 then break;
      Seen := Seen + IntToStr(j);
    end;
    Seen := Seen + '.';
  end;
  Print(Seen);                           // expect: 1.1.31.
  for i := 2 to 1 do Print('no pass');
  i := 0;
  repeat
    Inc(i, 2);
    continue;
  until i > 4;
  Print(i);                              // expect: 6
  while True do
  begin
    Dec(i);
    if i = 3 then exit;
    Print(i);                            // expect: 5
  end;                                   // expect: 4
  Print('after exit');
end.
