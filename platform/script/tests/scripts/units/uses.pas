// expect: sizes
// expect: frames
uses 'frames', 'sizes';
const
  Weld = 5;
begin
  Print(CutLength(1000) + Weld);         // expect: 1011
end.
