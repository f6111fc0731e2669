var
  Whole: Integer;
begin
  Print(Format('%d %d %d %d', [Round(0.5), Round(1.5), Round(-2.5), Trunc(-1.9)])); // expect: 0 2 -2 -1
  Print(Format('%g %g', [Frac(-1.25), Int(-1.25)]));                   // expect: -0.25 -1
  Print(FloatToStr(1E15) + ' ' + FloatToStr(999999999999999));         // expect: 1E15 999999999999999
  Print(FloatToStr(0.0001) + ' ' + FloatToStr(0.00009));               // expect: 0.0001 9E-5
  Print(StrToInt('  -$10'));                                           // expect: -16
  Print(ValidInt('7 ') or ValidInt('') or ValidInt('99999999999999999999')); // expect: False
  Print(ValidFloat('1,000.5') or ValidFloat('inf') or ValidFloat('1e999'));  // expect: False
  Print(StrToFloat(' +1.5e1 '));                                       // expect: 15
  Whole := Abs(Whole - 7);
  Print(Format('%d %.1f', [Whole, Abs(Whole - 9.5)]));                 // expect: 7 2.5

  Print(Format('%.2f %.2f %.0f %.2f', [2.675, 0.995, -0.5, -0.001]));  // expect: 2.68 1.00 -1 0.00
  Print(Format('[%-4d][%04d][%.3d][%x]', [5, 5, -5, -1]));             // expect: [5   ][   5][-005][FFFFFFFF]
  Print(Format('%n %.2e %.3g', [-1234567.0, 1500.0, 1234.5]));         // expect: -1,234,567.00 1.5E+003 1.23E3
  Print(Format('%1:s%0:.1s%s 100%%', ['ab', 'c']));                    // expect: cac 100%
  Print(Format('%.2f %n %g', [7, '1234.5', -3]));                      // expect: 7.00 1,234.50 -3
  Print(Format('%.3d %s', ['7', 2.5]));                                // expect: 007 2.5
  try Print(Format('%f', ['7a'])); except Print('no number'); end;     // expect: no number
  try Print(Format('%d', [1.5])); except Print('wrong kind'); end;     // expect: wrong kind
  try Print(Format('%s %s', ['a'])); except Print('too few'); end;     // expect: too few

  Print(FormatFloat(',0.00##', 12345.6));                              // expect: 12,345.60
  Print(FormatFloat('00-00', 12345));                                  // expect: 123-45
  Print(FormatFloat('#.#', 0.04) + '|' + FormatFloat('.0', 12.25));    // expect: |12.3
  Print(FormatFloat('0;;"nil"', -2) + FormatFloat('0;;"nil"', 0));     // expect: -2nil
  Print(FormatFloat('0.0 %', 7) + FormatFloat(' 00.0E-0', 99960));     // expect: 7.0 % 10.0E4
end.
