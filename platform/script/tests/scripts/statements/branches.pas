var
  Asked: Integer;

function Ask(Answer: Variant): Variant;
begin
  Inc(Asked);
  Result := Answer;
end;

function Kind(Code: String): String;
begin
  case Ask(Code) of
    'T', 'TOC': Result := 'frame';
    'A'..'U': if Code = 'C' then Result := 'sash';
    'TOC': Result := 'never';
  else
    Result := 'un';
    Result := Result + 'known'
  end;
end;

begin
  Print(Kind('TOC') + Kind('C') + Kind('D') + Kind('toc')); // expect: framesashunknown
  Print(Asked);                                             // expect: 4
  if Ask(False) and Ask(True) or Ask(True) or Ask(True) then Print(Asked); // expect: 6
  if Asked > 0 then if Asked > 9 then Print('many') else Print('few');     // expect: few
  if Asked = 1 then else if Asked = 6 then Print('six') else Print('no');  // expect: six
  Print(Asked in [1, Asked - 1..Asked + 1]);                // expect: True
  Print('TO' in ['T', 'TOC']);                              // expect: False
end.
