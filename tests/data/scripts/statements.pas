program Statements;
uses SysUtils;
var i, j: Integer; c: Char; s: String;

function Guarded(n: Integer): Integer;
begin
  try
    try
      if n = 1 then exit(10);
      if n = 2 then raise Exception.Create('two');
      Result := 100 div (n - 3)
    finally
      Write('f')
    end
  except
    on E: Exception do begin Write(E.Message); Result := -1 end;
  end
end;

begin
  for i := 3 downto 1 do Write(i);
  for i := 1 to 0 do Write('never');
  j := 3;
  for i := 1 to j do begin j := 10; Write(i) end;
  for c := 'a' to 'c' do Write(c);
  WriteLn;

  for i := 1 to 4 do
    for j := 1 to 4 do begin
      if j = i then continue;
      if j > 2 then break;
      Write(i, j, ' ')
    end;
  i := 0;
  repeat inc(i); if i < 5 then continue; Write('late') until i >= 2;
  while True do begin inc(i, 3); if i > 10 then break end;
  WriteLn(i);

  if False then if True then Write('a') else Write('b');
  if True then else Write('c');
  for i := -1 to 6 do
    case i of
      -1, 5: Write('l');
      1..3: Write('r');
      4: ;
    else
      Write('e'); Write('.')
    end;
  s := 'Abra';
  case s of 'abra': Write(1); 'Donax', 'Abra': Write(2) end;
  case s[2] of 'a'..'f': WriteLn('early') else WriteLn('late') end;

  for i := 1 to 4 do begin j := Guarded(i); WriteLn(' ', j) end;
  for i := 1 to 3 do
    try
      if i = 1 then continue;
      break
    finally
      for j := 1 to 2 do break;
      Write(i)
    end;
  try
    try
      raise Exception.Create('outer')
    except
      try raise Exception.Create('inner') except Write(' handled ') end;
      raise
    end
  except
    on Failure: Exception do WriteLn(Failure.Message)
  end;
  exit;
  WriteLn('never')
end.
