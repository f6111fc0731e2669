var
  s: String;
begin
  Print(Copy('mullion', -4, 3) + '|' + Copy('mullion', 6, 9) + '|' + Copy('mullion', 2, 0)); // expect: mul|on|
  Print(Format('%d %d %d', [Pos('l', 'mullion'), Pos('L', 'mullion'), Pos('', 'a')]));       // expect: 3 0 0
  s := 'threshold';
  Delete(s, 0, 2); Delete(s, 10, 1); Delete(s, 4, 3);
  Insert('(', s, -1); Insert(')', s, 50);
  Print(s);                                               // expect: (throld)
  Print('[' + Trim(#1' a b'#10#160) + ']' = '[a b'#10#160']'); // expect: True
  Print(UpperCase('ușă') + LowerCase('ȚĂ') + NameCase(' stejar AURIU')); // expect: UȘĂță Stejar Auriu
  Print(CompareText('b', 'A') > 0);                       // expect: True
  Print(Chr(Ord('a') + 1));                               // expect: b
  Print(FormatMaskText('(000) 00-00;0;_', '0211234'));    // expect: (021) 12-34
  Print(FormatMaskText('>LL-00', 'ab-12'));               // expect: AB-12
end.
