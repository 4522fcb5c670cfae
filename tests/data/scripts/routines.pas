program Routines;
const N = 3;
var a, b: array[0..N] of Integer; m: array[-1..1, 2..3] of Integer; k: array[1..2] of array[1..2] of String;
    i, total: Integer; s, t: String;

function IsOdd(n: Integer): Boolean; forward;
function IsEven(n: Integer): Boolean; begin IsEven := (n = 0) or IsOdd(n - 1) end;
function IsOdd(n: Integer): Boolean; begin Result := (n <> 0) and IsEven(n - 1) end;

function Sum(const n: Integer): Integer;
const Step = 1;
var i: Integer;
begin
  i := n;
  if n = 0 then Sum := 0 else Sum := Sum(n - Step);
  Sum := Sum + i
end;

function Next: Integer; begin inc(total); Result := total end;
function abs(x: Integer): String; begin Result := 'mine' end;
procedure Swap(var x, y: Integer); var t: Integer; begin t := x; x := y; y := t end;
procedure Twice(var x: Integer); begin x := x + x end;
procedure Through(var x: Integer); begin Twice(x); Write(a[1], ' '); a[1] := a[1] + 1; Write(x, ' ') end;
procedure Spoil(text: String; var other: String); begin text[1] := '!'; other := other + text end;

begin
  i := 7;
  WriteLn(IsEven(10), ' ', IsOdd(10), ' ', Sum(1000), ' ', i, ' ', abs(-1));
  Write(Next); Write(Next()); Next; WriteLn(total);
  for i := 0 to N do a[i] := i * i;
  b := a;
  Swap(a[1], a[3]);
  Through(a[1]);
  WriteLn(a[3], ' ', b[1], ' ', b[3]);
  m[-1, 3] := 5; m[0][2] := 6; inc(m[0, 2]); dec(m[1][3], 4);
  WriteLn(m[-1][3], ' ', m[0, 2], ' ', m[1, 3], ' ', m[-1, 2]);
  s := 'abc'; t := s; k[2, 1] := s;
  Spoil(s, t);
  k[2][1][2] := '_';
  WriteLn(s, ' ', t, ' ', k[2, 1], ' ', k[2, 1][3], '[', k[1, 1], ']')
end.
