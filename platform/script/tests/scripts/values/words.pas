#language PascalScript
program Words;
var
  Lățime, Set: Integer; { names go beyond ASCII, (* and comments don't nest }
BEGIN
  lățime := $1F; (* } *) SET := 2;
  Print(LĂȚIME + set);                   // expect: 33
  Print('don''t'#32#$41'''' + '');       // expect: don't A'
  Print(2e-3);                           // expect: 0.002
  Print(3 in [1..5]);                    // expect: True
END. Nothing is read after the end: '{
