var
  d: TDateTime;
  Text: String;
  Any: Variant;
  Hour, Minute, Second, Rest: Word;
begin
  d := EncodeDate(2000, 1, 1) + EncodeTime(0, 7, 3, 9);
  Print(Trunc(d));                                          // expect: 36526
  Print(FormatDateTime('dddd d mmm yy, h:mm:ss.zzz am/pm', d)); // expect: Saturday 1 Jan 00, 12:07:03.009 am
  Print(FormatDateTime('mm/dd ''at'' hh "h" mm', d));       // expect: 01.01 at 00 h 07
  Print(DateTimeToStr(-1.25));                              // expect: 29.12.1899 06:00:00
  Print(EncodeDate(2000, 2, 28) + 1);                       // expect: 29.02.2000
  Print(EncodeDate(2000, 3, 1) - EncodeDate(2000, 2, 1));   // expect: 29
  Print(DateTimeToStr(StrToDateTime('5.6.2021 7:08')));     // expect: 05.06.2021 07:08:00
  Print(ValidDate('31.4.2021') or ValidDate('1.1.2021x'));  // expect: False
  DecodeTime(0.9999999999, Hour, Minute, Second, Rest);
  Print(Hour + Minute + Second + Rest);                     // expect: 0
  Print(Format('%d %d', [DayOfWeek(d + 1), DaysInMonth(2100, 2)])); // expect: 1 28
  Any := EncodeDate(2027, 1, 20) + 0.5;
  Text := Any;
  Print(FormatDateTime('yyyy-mm hh ', Text) + IntToStr(DayOf(Text))); // expect: 2027-01 12 20
  Text := '2.5';
  Print(FormatDateTime('d hh', Text));                      // expect: 1 12
  try Print(EncodeTime(24, 0, 0, 0)); except Print('no such time'); end; // expect: no such time
  try Print(DateToStr(1E20)); except Print('no such date'); end;         // expect: no such date
end.
