program Standard;
uses SysUtils, Math, Variants;
var s: String; v: Variant;

procedure Show(x: Double);
begin
  WriteLn(x:9:2, '|', x:0:0, Format('|%f|%-9.1f|%e|%.3e|%g|%.4g|', [x, x, x, x, x, x]),
          FormatFloat('0.00', x), '|', FormatFloat('#.##', x), '|', FormatFloat('000.0# m', x), '|', FloatToStr(x))
end;

begin
  Show(0); Show(0.1); Show(0.125); Show(2.5); Show(-9.999); Show(1234567.891); Show(0.00567);
  WriteLn(Format('%g %.2e %f', [0.000001234, 1e100, -0.001]));
  WriteLn(Format('%5d|%-5d|%6.3d|%.2s|%5s|100%%', [1, 2, -4, 'abc', 'x']), 7:4, 'ab':3, True:6);
  WriteLn(abs(-3), ' ', abs(-2.5):0:1, ' ', sqr(3000000000), ' ', sqrt(2):0:9, ' ', power(2, -0.5):0:9);
  WriteLn(sin(1):0:9, ' ', cos(1):0:9, ' ', tan(1):0:9, ' ', arctan(2):0:9, ' ', arctan2(1, -2):0:9);
  WriteLn(exp(2):0:9, ' ', ln(10):0:9, ' ', pi:0:9, ' ', int(-2.7):0:1, ' ', frac(-2.75):0:2);
  WriteLn(trunc(-2.7), ' ', round(2.5), ' ', round(3.5), ' ', round(-0.5), ' ', odd(-3), ' ', min(3, 2), ' ', max(1, 2.5):0:1);
  s := 'Cardium';
  WriteLn(length(s), copy(s, 2, 3), copy(s, 0, 2), copy(s, 6, 99), copy(s, 9, 1), copy(s, 2, -1), pos('di', s), pos('x', s), pos('', s));
  delete(s, 2, 2); delete(s, 0, 2); delete(s, 5, 99); insert('<', s, -1); insert('>', s, 99); insert('..', s, 3);
  WriteLn(s, uppercase(s), lowercase(s), '[', trim('  a b'#9), ']', chr(65), ord('a'), ord(True));
  WriteLn(IntToStr(-12), StrToInt(' 34'), StrToInt('$1F'), StrToIntDef('1.0', -1), StrToIntDef('', 8), StrToFloat('1.5e2'):6:1);
  v := VarArrayCreate([0, 2, -1, 4], varDouble);
  v[2, -1] := 1.5;
  WriteLn(VarArrayLowBound(v, 2), VarArrayHighBound(v, 1), VarArrayDimCount(v), VarIsArray(v), VarIsArray(1), VarToStr(v[2, -1]), VarToStr(v[0, 4]));
  WriteLn(TimeToStr(45000.75), ' ', Date = int(Now), ' ', Date > 45000)
end.
