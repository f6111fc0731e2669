var
  Text, Nothing, Half: Variant;
  Whole: Integer;
  Length: Double;
begin
  Text := '12';
  Print(Text + '3');                     // expect: 123
  Print(Text + 3);                       // expect: 15
  Print(Text * '0.5');                   // expect: 6
  Print(Text < '9');                     // expect: True
  Print(Text < 9);                       // expect: False
  Print(Nothing + 'a');                  // expect: a
  Print(Nothing - 1);                    // expect: -1
  Print((Nothing = '') and (Nothing = 0)); // expect: True
  Print(VarType('a' + Null));            // expect: 1
  Print(Null < -5);                      // expect: True
  Print(Null = Nothing);                 // expect: False
  Print(True + 1);                       // expect: 0
  Text := 'tRUE';
  if Text then Print(not Text);          // expect: False

  // Only real variables convert what they get.
  Half := 2.5;
  Whole := Half;
  Length := 3;
  Print(Whole);                          // expect: 2.5
  Print(IntToStr(Whole));                // expect: 2
  Print(VarType(Length));                // expect: 5
  try Length := Null; except Print(ExceptionClassName); end; // expect: EConvertError
end.
