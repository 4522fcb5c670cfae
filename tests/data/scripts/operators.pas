program Operators;
uses SysUtils, Math;
const Big = 9223372036854775807;
var i, j: Int64; x: Double; s: String; calls: Int64; b: Boolean;

function Seen(answer: Boolean): Boolean;
begin
  inc(calls);
  Seen := answer
end;

BEGIN
  WriteLn(i, ' ', x:0:1, ' [', s, '] ', b); { first values { and a nested comment } }
  WriteLn(2 + 3 * 4, ' ', (2 + 3) * 4, ' ', 10 - 4 - 3, ' ', 2 * -3, ' ', - -2, ' ', +5, ' ', 100 div 10 div 5);
  i := -7; j := 2; (* signs *)
  WriteLn(i div j, ' ', i mod j, ' ', 7 mod -j, ' ', i / j:0:2, ' ', i div -1, ' ', i mod -1);
  WriteLn(i shr 1, ' ', j shl 40, ' ', -j shr 60, ' ', 1 + j shl 2, ' ', $1F, ' ', $FFFFFFFFFFFFFFFF);
  WriteLn(12 and 10, ' ', 12 or 10, ' ', 12 xor 10, ' ', not i, ' ', 1 or 2 and 4);
  WriteLn(Big, ' ', Big - 1 < Big, ' ', 1.5e3:0:0, ' ', 25E-2:0:3, ' ', 2 = 2.0, ' ', 1 / 4 >= 0.25);
  WriteLn(not True or True, ' ', True xor True, ' ', False < True, ' ', (i < j) = (j > i), ' ', i <> j);
  b := Seen(False) and Seen(True); Write(calls, b);
  b := Seen(True) or Seen(True); Write(calls, b);
  b := Seen(True) and Seen(False) or Seen(True); WriteLn(calls, b);
  s := 'it''s'#33#$41' // { no comment';
  WriteLn(S, ' ', s[3], ' ', 'abc' < 'abd', ' ', 'Z' < 'a', ' ', '10' < '9', ' ', '1' + '2');
  s := 'ab'; s := s + '-' + s + s; s[1] := 'X'; WriteLn(s)
END. What follows the end isn't read.
