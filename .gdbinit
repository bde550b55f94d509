# Guest numbers and pointers as plain values. Needs `add-auto-load-safe-path` for this folder.
python
import re, struct, gdb

class Number:
    def __init__(self, value): self.value = value
    def to_string(self):
        kind = self.value.type.strip_typedefs().template_argument(0)
        bits = int(self.value['bits_']).to_bytes(kind.sizeof, 'little')
        if kind.code == gdb.TYPE_CODE_FLT:
            return str(struct.unpack('>f' if kind.sizeof == 4 else '>d', bits)[0])
        return str(gdb.Value(int.from_bytes(bits, 'big')).cast(kind))

class Pointer:
    def __init__(self, value): self.value = value
    def to_string(self):
        address = int.from_bytes(int(self.value['address_']['bits_']).to_bytes(4, 'little'), 'big')
        if address == 0: return 'null'
        kind = self.value.type.strip_typedefs().template_argument(0)
        return '(%s *) 0x%x' % (kind, 0x100000000 + address)

def find(value):
    name = str(value.type.strip_typedefs().unqualified())
    if re.match(r'^guest::Big<', name): return Number(value)
    if re.match(r'^guest::Ptr<', name): return Pointer(value)

gdb.pretty_printers.append(find)
end
