var
  Big: Byte = 2000000000;
begin
  Print(10 - 4 - 3 + 2 * 3);             // expect: 9
  Print(-7 div 2);                       // expect: -3
  Print(-7 mod 2);                       // expect: -1
  Print(7 mod -2);                       // expect: 1
  Print(9 / 3 / 2);                      // expect: 1.5
  Print(Big * 4);                        // expect: 8000000000
  Print(Big * Big * Big);                // expect: 8E27
  Print(6 or 1 and 3 xor 2);             // expect: 5
  Print(1 shl 33 shr 31);                // expect: 4
  Print(not 0);                          // expect: -1
  try Print(1 / (Big - Big)); except Print(ExceptionClassName); end;   // expect: EZeroDivide
  try Print(1 mod 0); except Print(ExceptionClassName); end;           // expect: EDivByZero
  try Print(1E308 * 10); except Print('too large'); end;               // expect: too large
  try Print(Sqrt(-1)); except Print('no root'); end;                   // expect: no root
end.
