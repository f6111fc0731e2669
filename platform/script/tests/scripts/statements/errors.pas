var
  i: Integer;

function Guarded: String;
begin
  try
    Result := 'set';
    exit;
  finally
    Result := Result + ' and cleaned';
  end;
  Result := 'overwritten';
end;

begin
  Print(Guarded);                        // expect: set and cleaned
  for i := 1 to 5 do
    try
      if i = 1 then continue;
      break;
    finally
      Print(i);                          // expect: 1
    end;                                 // expect: 2
  try
    try
      RaiseException('first');
    finally
      try RaiseException('inner'); except end;
    end;
  except
    Print(ExceptionMessage);             // expect: first
  end;
  try
    try RaiseException('first'); finally RaiseException('second'); end;
  except
    Print(ExceptionMessage);             // expect: second
  end;
end.
