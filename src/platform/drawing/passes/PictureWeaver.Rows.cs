using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

sealed unsafe partial class PictureWeaver
{
    /// <summary>Puts rows of the picture together. Two may do that at once, each with rows of its own.</summary>
    public sealed partial class Rows(PictureWeaver weaver, Gpu gpu)
    {
        readonly SeenRow[] seenRows = [new(), new()];
        readonly int width = weaver.width, height = weaver.height, columns = weaver.columns, rows = weaver.rows;
        uint* picture, before, read, found, darkest, brightest, brighter, darker, between;
        int* ways, nearest, ownWays, ownNearest, places;
        float* depths;
        int odd, oddRow, steady, firstRead, endRead;
        bool isNew, isStill, isRushing;

        /// <summary>Another picture begins.</summary>
        public void Begin()
        {
            picture = weaver.picture;
            before = weaver.before;
            (odd, oddRow, steady) = (weaver.odd, weaver.oddRow, weaver.steady);
            (isNew, isStill, isRushing) = (weaver.isNew, weaver.isStill, weaver.isRushing);
            foreach (SeenRow row in seenRows)
            {
                row.Number = -1;
                // After a jump all has gone.
                if (isNew || isStill) new Span<int>(row.Nearest, width).Fill(isNew ? -1 : byte.MaxValue);
            }
        }

        /// <param name="most">So many rows that were drawn can be read at once.</param>
        public void MakeRoom(int most)
        {
            read = weaver.Room(Row * most);
            depths = (float*)weaver.Room(Row * most);
            brighter = weaver.Room(columns);
            darker = weaver.Room(columns);
            between = weaver.Room(columns);
            found = weaver.Room(width);
            darkest = weaver.Room(width);
            brightest = weaver.Room(width);
            ways = (int*)weaver.Room(columns);
            nearest = (int*)weaver.Room(columns);
            ownWays = (int*)weaver.Room(columns);
            ownNearest = (int*)weaver.Room(columns);
            places = (int*)weaver.Room(AtOnce);
            foreach (SeenRow row in seenRows)
            {
                row.Found = weaver.Room(width);
                row.Ways = (int*)weaver.Room(width);
                row.Nearest = (int*)weaver.Room(width);
                row.Depths = (float*)weaver.Room(width);
                row.Least = weaver.Room(width);
                row.Most = weaver.Room(width);
                row.Brighter = weaver.Room(width);
                row.Darker = weaver.Room(width);
            }
        }

        /// <summary>Takes all that these rows need from the target that is bound.</summary>
        public void Read(int first, int end) => ReadRows(first, end, withDepths: !isStill && !isNew);

        /// <summary>Puts rows together, from what was read for them and the last picture. They follow each other from below.</summary>
        /// <param name="firstOwn">Somebody else keeps the rows before it for the next picture, and those from the end on.</param>
        public void Weave(int first, int end, uint* into, int firstOwn, int endOwn)
        {
            for (int y = first; y < end; y++, into += width)
            {
                (int below, int above) = RowsAt(y);
                SeenRow one = Learn(below), other = Learn(above);
                if (one != other) Fetch(one, other, y, found);
                Settle(one, other, one == other ? one.Found : found, into);
                if (y >= firstOwn && y < endOwn) NativeMemory.Copy(into, picture + y * width, (nuint)width * sizeof(uint));
            }
        }

        /// <summary>The same for shapes of which each has a bit of its own. Only at their edges does the last picture tell more than both neighbours.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public void ReadShapes(int first, int end, uint* into, int row)
        {
            ReadRows(first, end, withDepths: false);
            for (int y = first; y < end; y++)
            {
                (int below, int above) = RowsAt(y);
                uint* seen = read + below * Row, next = read + above * Row, to = into + y * row;
                if (above != below)
                {
                    for (int i = 0; i < columns; i += AtOnce) Common(seen + i, next + i, EveryOther(to + 2 * i + odd)).Store(between + i);
                    seen = between;
                }
                seen[-1] = seen[columns] = 0;
                for (int i = 0; i < columns; i += AtOnce)
                {
                    (Vector256<uint> one, Vector256<uint> other) = Joined(Vector256.Load(seen + i), Common(seen + i - odd, seen + i + 1 - odd, EveryOther(to + 2 * i + 1 - odd)));
                    one.Store(to + 2 * i);
                    other.Store(to + 2 * i + AtOnce);
                }
            }

            static Vector256<uint> Common(uint* one, uint* other, Vector256<uint> last) => Vector256.Load(one) & Vector256.Load(other) | (Vector256.Load(one) | Vector256.Load(other)) & last;
        }

        // In numbers, with room for neighbours.
        int Row => columns + 2 * Margin;

        /// <summary>All that these rows of the picture need.</summary>
        void ReadRows(int first, int end, bool withDepths)
        {
            (firstRead, endRead) = (Math.Max(first - oddRow >> 1, 0), Math.Min((end - 1 - oddRow >> 1) + 2, rows));
            GL gl = gpu.Gl;
            gl.PixelStore(PixelStoreParameter.PackRowLength, Row);
            gl.ReadPixels(0, firstRead, (uint)columns, (uint)(endRead - firstRead), Target.Order, PixelType.UnsignedByte, read);
            if (withDepths) gl.ReadPixels(0, firstRead, (uint)columns, (uint)(endRead - firstRead), PixelFormat.DepthComponent, PixelType.Float, depths);
            gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
        }

        /// <summary>Which of those that were read show a row of the picture, or lie round it.</summary>
        (int Below, int Above) RowsAt(int y)
        {
            int below = y - oddRow >> 1, above = y - oddRow + 1 >> 1;
            return (Math.Clamp(below, firstRead, endRead - 1) - firstRead, Math.Clamp(above, firstRead, endRead - 1) - firstRead);
        }

        /// <summary>Compares a row that was drawn with the last picture. All that this tells is spread over the pixels beside.</summary>
        SeenRow Learn(int place)
        {
            int number = firstRead + place;
            SeenRow row = seenRows[number % 2];
            if (row.Number == number) return row;
            row.Number = number;
            uint* seen = read + place * Row;
            float* depth = depths + place * Row;
            int y = Math.Min(2 * number + oddRow, height - 1);
            if (!isNew && !isStill)
            {
                Follow(weaver.toBefore, depth, y, 0, columns, 0, ways, nearest);
                foreach (Companion one in weaver.companions) Follow(one, depth, y);
                Follow(weaver.carried, depth, y);
                FollowFigures(depth, y);
                Repeat((uint*)depth);
                Repeat((uint*)ways);
                Repeat((uint*)nearest);
                Spread(depth, row);
            }
            Fetch(row, row, y, row.Found);
            if (isNew || isStill) Compare(seen, row.Found + odd, row.Found + odd, row.Found + odd);
            else Compare(seen, row.Found + odd, darkest + odd, brightest + odd);
            Repeat(seen);
            Repeat(brighter);
            Repeat(darker);
            Spread(seen, row);
            return row;

            void Repeat(uint* all) => (all[-1], all[columns]) = (all[0], all[columns - 1]);
        }

        /// <summary>Where those pixels of a row that were drawn have been in the last picture, and how near things may have been there.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Follow(in Matrix4x4 way, float* depth, int y, int from, int to, int nearer, int* ways, int* nearest)
        {
            Matrix4x4 m = way;
            Vector256<float> firstX = Vector256.Create(y * m.M21 + m.M41), firstY = Vector256.Create(y * m.M22 + m.M42), firstZ = Vector256.Create(y * m.M23 + m.M43), firstW = Vector256.Create(y * m.M24 + m.M44);
            Vector256<float> line = Vector256.Create((float)y), farthest = Vector256.Create(FarthestWay), parts = Vector256.Create((float)Parts);
            Vector256<float> x = Vector256.Create(0f, 2, 4, 6, 8, 10, 12, 14) + Vector256.Create((float)(odd + 2 * from));
            for (int i = from; i < to; i += AtOnce, x += Vector256.Create(2f * AtOnce))
            {
                Vector256<float> near = Vector256.Load(depth + i), share = Vector256<float>.One / Sum(x, m.M14, near, m.M34, firstW);
                // Also where there is no such place, which is no number.
                Vector256<float> aside = Avx.Min(Avx.Max(Sum(x, m.M11, near, m.M31, firstX) * share - x, -farthest), farthest);
                Vector256<float> up = Avx.Min(Avx.Max(Sum(x, m.M12, near, m.M32, firstY) * share - line, -farthest), farthest);
                (Avx.ConvertToVector256Int32(aside * parts) & Vector256.Create(0xFFFF) | Avx.ConvertToVector256Int32(up * parts) << 16).Store(ways + i);
                // The sky may come out a little less than nothing.
                Vector256<int> steps = Avx.Max(Sum(x, m.M13, near, m.M33, firstZ) * share, Vector256.Create(FirstDepth).AsSingle()).AsInt32() - Vector256.Create(FirstDepth) >> DepthStep;
                (steps + Vector256.Create(nearer + Slack)).Store(nearest + i);
            }
        }

        // Such code cannot be translated ahead. Left to itself it would be three times as slow in the first second of play.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Compare(uint* seen, uint* last, uint* darkest, uint* brightest)
        {
            Vector256<uint> colors = Vector256.Create(0x00FFFFFFu), isMoving = isNew || isStill ? default : Vector256<uint>.AllBitsSet;
            Vector256<int> steady = Vector256.Create(this.steady);
            for (int i = 0; i < columns; i += AtOnce)
            {
                Vector256<uint> was = EveryOther(last + 2 * i);
                // How near it is now differs less from that than one step. After a jump all counts as far, so that the next picture trusts it.
                Vector256<uint> far = isStill ? was & ~colors : isNew ? Vector256<uint>.Zero : Vector256.Min(Vector256.Load(nearest + i) - Vector256.Create(Slack), Vector256.Create(255)).AsUInt32() << 24;
                Vector256<uint> here = Vector256.Load(seen + i) & colors | far;
                here.Store(seen + i);
                // Edges that have moved by part of a pixel were mixed when they were looked up. That changes nothing beside them.
                Vector256<byte> beyond = Avx2.SubtractSaturate(here.AsByte(), EveryOther(brightest + 2 * i).AsByte()) | Avx2.SubtractSaturate(EveryOther(darkest + 2 * i).AsByte(), here.AsByte());
                Vector256<uint> change = Sum(beyond);
                if (isRushing)
                {
                    // Who looks round sees thin bars, but who drives past shadows would see what they leave behind.
                    Vector256<int> way = Vector256.Load(ways + i), moves = Vector256.Abs(way << 16 >> 16) | Vector256.Abs(way >> 16);
                    change += Vector256.GreaterThan(moves, Vector256.Create(Parts)).AsUInt32() & Vector256.Create((uint)Doubt);
                }
                if (isStill) change <<= Keenness;
                change = Vector256.Min(change, Vector256.Create(255u)) << 24;
                // What has been uncovered tells nothing about the light on what lies beside.
                Vector256<uint> hasGone = isMoving & Vector256.GreaterThan((was >>> 24).AsInt32(), Vector256.Max(Vector256.Load(nearest + i), steady)).AsUInt32();
                Vector256<uint> lasts = Vector256.AndNot(colors, hasGone);
                (Avx2.SubtractSaturate(here.AsByte(), was.AsByte()).AsUInt32() & lasts | change | hasGone & ~colors).Store(brighter + i);
                (Avx2.SubtractSaturate(was.AsByte(), here.AsByte()).AsUInt32() & lasts).Store(darker + i);
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Spread(float* depth, SeenRow into)
        {
            for (int i = 0; i < columns; i += AtOnce)
            {
                // Of both neighbours the nearer one leads, so that what is narrow stays whole.
                int one = i - odd, other = one + 1, to = 2 * i;
                Vector256<float> left = Vector256.Load(depth + one), right = Vector256.Load(depth + other);
                Put(Vector256.Load(depth + i).AsUInt32(), Avx.Max(left, right).AsUInt32(), (uint*)into.Depths + to);
                Put(Vector256.Load(ways + i).AsUInt32(), Nearer(left, right, ways + one, ways + other).AsUInt32(), (uint*)into.Ways + to);
                Put(Vector256.Load(nearest + i).AsUInt32(), Vector256.Max(Vector256.Load(nearest + one), Vector256.Load(nearest + other)).AsUInt32(), (uint*)into.Nearest + to);
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Spread(uint* seen, SeenRow into)
        {
            for (int i = 0; i < columns; i += AtOnce)
            {
                int one = i - odd, other = one + 1, to = 2 * i;
                Vector256<byte> left = Vector256.Load(seen + one).AsByte(), right = Vector256.Load(seen + other).AsByte();
                Vector256<uint> here = Vector256.Load(seen + i);
                Put(here, Vector256.Min(left, right).AsUInt32(), into.Least + to);
                Put(here, Vector256.Max(left, right).AsUInt32(), into.Most + to);
                Put(Vector256.Load(brighter + i), Common(Vector256.Load(brighter + one).AsByte(), Vector256.Load(brighter + other).AsByte()).AsUInt32(), into.Brighter + to);
                Put(Vector256.Load(darker + i), Common(Vector256.Load(darker + one).AsByte(), Vector256.Load(darker + other).AsByte()).AsUInt32(), into.Darker + to);
            }
        }

        /// <summary>Decides on all pixels of a row. Those that were drawn come out as they are.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Settle(SeenRow one, SeenRow other, uint* found, uint* into)
        {
            Vector256<byte> trust = Vector256.Create(Changed | Changed << 8 | Changed << 16).AsByte();
            Vector256<byte> colors = Vector256.Create(0x00FFFFFF).AsByte(), toColors = Vector256.Create((byte)3, 3, 3, 255, 7, 7, 7, 255, 11, 11, 11, 255, 15, 15, 15, 255, 3, 3, 3, 255, 7, 7, 7, 255, 11, 11, 11, 255, 15, 15, 15, 255);
            Vector256<int> steady = Vector256.Create(isNew ? -1 : this.steady);
            for (int i = 0; i < width; i += AtOnce)
            {
                Vector256<byte> was = Vector256.Load(found + i).AsByte();
                Vector256<int> nearest = Vector256.Max(Vector256.Max(Vector256.Load(one.Nearest + i), Vector256.Load(other.Nearest + i)), steady);
                Vector256<byte> brighter = Common(Vector256.Load(one.Brighter + i).AsByte(), Vector256.Load(other.Brighter + i).AsByte());
                Vector256<byte> now = Avx2.AddSaturate(was, brighter & colors);
                now = Avx2.SubtractSaturate(now, Common(Vector256.Load(one.Darker + i).AsByte(), Vector256.Load(other.Darker + i).AsByte()));
                // Where neighbours are as expected, it may be much brighter or darker than they.
                Vector256<byte> room = Avx2.SubtractSaturate(trust, Avx2.Shuffle(brighter, toColors));
                room = Avx2.AddSaturate(room, room);
                room = Avx2.AddSaturate(room, room);
                Vector256<byte> least = Vector256.Min(Vector256.Load(one.Least + i).AsByte(), Vector256.Load(other.Least + i).AsByte());
                Vector256<byte> most = Vector256.Max(Vector256.Load(one.Most + i).AsByte(), Vector256.Load(other.Most + i).AsByte());
                // But never more so than they and what was there, or faint errors would nourish each other.
                now = Vector256.Max(now, Vector256.Max(Avx2.SubtractSaturate(least, room), Vector256.Min(least, was)));
                now = Vector256.Min(now, Vector256.Min(Avx2.AddSaturate(most, room), Vector256.Max(most, was)));
                Vector256<int> hasGone = Vector256.GreaterThan((was.AsUInt32() >>> 24).AsInt32(), nearest);
                Vector256<uint> settled = Vector256.ConditionalSelect(hasGone.AsUInt32(), Avx2.Average(least, most).AsUInt32(), now.AsUInt32());
                settled.Store(into + i);
            }
        }

        /// <summary>Looks up what a row's pixels were in the last picture.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Fetch(SeenRow one, SeenRow other, int y, uint* into)
        {
            if (isNew || isStill)
            {
                NativeMemory.Copy(before + y * width, into, (nuint)width * sizeof(uint));
                return;
            }
            // A column and a row lie in one number, and so do both ways.
            Vector256<short> place = Vector256.Create(0, 1, 2, 3, 4, 5, 6, 7).AsInt16() + Vector256.Create(y << 16).AsInt16(), last = Vector256.Create(height - 2 << 16 | width - 2).AsInt16();
            for (int i = 0; i < width; i += AtOnce, place += Vector256.Create(AtOnce).AsInt16())
            {
                Vector256<short> way = (one == other ? Vector256.Load(one.Ways + i) : Nearer(Vector256.Load(one.Depths + i), Vector256.Load(other.Depths + i), one.Ways + i, other.Ways + i)).AsInt16();
                Vector256<short> from = place + (way >> 6), at = Vector256.Min(Vector256.Max(from, Vector256<short>.Zero), last);
                // The shares of both neighbours stand side by side, then that of the row above. The last pixel is the neighbour of the one before.
                Vector256<byte> sides = (((way | Vector256.GreaterThan(from, last)) & Vector256.Create((short)(Parts - 1))) * Vector256.Create(255 | 512 << 16).AsInt16() + Vector256.Create(Parts).AsInt16()).AsByte();
                // Most often all of them come from one row and follow each other.
                int first = at.AsInt32().ToScalar();
                Vector256<int> steps = (at - Vector256.Create(first).AsInt16()).AsInt32();
                Vector256<byte> left, right, leftAbove, rightAbove;
                if ((steps & Vector256.Create(-AtOnce)) == Vector256<int>.Zero)
                {
                    uint* start = before + (first >> 16) * width + (first & 0xFFFF);
                    (left, right) = Pixels(start, steps);
                    (leftAbove, rightAbove) = Pixels(start + width, steps);
                }
                else
                {
                    ((at.AsInt32() >> 16) * Vector256.Create(width) + (at.AsInt32() & Vector256.Create(0xFFFF))).Store(places);
                    (left, right) = Pixels(before, places);
                    (leftAbove, rightAbove) = Pixels(before + width, places);
                }
                Vector256<byte> acrossFirst = Avx2.Shuffle(sides, Vector256.Create((byte)0, 1, 0, 1, 0, 1, 0, 1, 4, 5, 4, 5, 4, 5, 4, 5, 0, 1, 0, 1, 0, 1, 0, 1, 4, 5, 4, 5, 4, 5, 4, 5));
                Vector256<byte> acrossSecond = Avx2.Shuffle(sides, Vector256.Create((byte)8, 9, 8, 9, 8, 9, 8, 9, 12, 13, 12, 13, 12, 13, 12, 13, 8, 9, 8, 9, 8, 9, 8, 9, 12, 13, 12, 13, 12, 13, 12, 13));
                Vector256<byte> upFirst = Avx2.Shuffle(sides, Vector256.Create((byte)2, 3, 2, 3, 2, 3, 2, 3, 6, 7, 6, 7, 6, 7, 6, 7, 2, 3, 2, 3, 2, 3, 2, 3, 6, 7, 6, 7, 6, 7, 6, 7));
                Vector256<byte> upSecond = Avx2.Shuffle(sides, Vector256.Create((byte)10, 11, 10, 11, 10, 11, 10, 11, 14, 15, 14, 15, 14, 15, 14, 15, 10, 11, 10, 11, 10, 11, 10, 11, 14, 15, 14, 15, 14, 15, 14, 15));
                Avx2.PackUnsignedSaturate(
                    Mixed(Avx2.UnpackLow(left, right), Avx2.UnpackLow(leftAbove, rightAbove), acrossFirst, upFirst),
                    Mixed(Avx2.UnpackHigh(left, right), Avx2.UnpackHigh(leftAbove, rightAbove), acrossSecond, upSecond)).AsUInt32().Store(into + i);
                if (one != other) continue;
                Vector256.Min(Vector256.Min(left, right), Vector256.Min(leftAbove, rightAbove)).AsUInt32().Store(darkest + i);
                Vector256.Max(Vector256.Max(left, right), Vector256.Max(leftAbove, rightAbove)).AsUInt32().Store(brightest + i);
            }
        }

        /// <summary>Eight of them that lie close together, and those to their right.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static (Vector256<byte> Left, Vector256<byte> Right) Pixels(uint* from, Vector256<int> steps) =>
            (Avx2.PermuteVar8x32(Vector256.Load(from), steps.AsUInt32()).AsByte(), Avx2.PermuteVar8x32(Vector256.Load(from + 1), steps.AsUInt32()).AsByte());

        /// <summary>To collect them one by one is quicker than to let the processor do it.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static (Vector256<byte> Left, Vector256<byte> Right) Pixels(uint* from, int* places)
        {
            Vector256<float> first = Vector256.Create(Two(places), Two(places + 4)), second = Vector256.Create(Two(places + 2), Two(places + 6));
            return (Avx.Shuffle(first, second, 0b10_00_10_00).AsByte(), Avx.Shuffle(first, second, 0b11_01_11_01).AsByte());

            Vector128<float> Two(int* places) => Vector128.Create(*(ulong*)(from + places[0]), *(ulong*)(from + places[1])).AsSingle();
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector256<float> Sum(Vector256<float> x, float ofX, Vector256<float> depth, float ofDepth, Vector256<float> rest) =>
            Fma.MultiplyAdd(x, Vector256.Create(ofX), Fma.MultiplyAdd(depth, Vector256.Create(ofDepth), rest));

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector256<short> Mixed(Vector256<byte> lower, Vector256<byte> upper, Vector256<byte> across, Vector256<byte> up)
        {
            Vector256<short> below = Avx2.MultiplyAddAdjacent(lower, across.AsSByte()), above = Avx2.MultiplyAddAdjacent(upper, across.AsSByte());
            return below + Avx2.MultiplyHighRoundScale(above - below, up.AsInt16()) + Vector256.Create((short)32) >> 6;
        }

        /// <summary>Light that has changed on both sides has changed between them too: as much as on the average, unless one side has hardly changed.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector256<byte> Common(Vector256<byte> change, Vector256<byte> otherChange)
        {
            Vector256<byte> least = Vector256.Min(change, otherChange);
            return Vector256.Min(Avx2.Average(change, otherChange), Avx2.AddSaturate(least, least));
        }

        /// <summary>Numbers of what is nearer.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector256<int> Nearer(Vector256<float> depth, Vector256<float> otherDepth, int* one, int* other) =>
            Vector256.ConditionalSelect(Vector256.GreaterThan(otherDepth, depth).AsInt32(), Vector256.Load(other), Vector256.Load(one));

        /// <summary>Of all three colours.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector256<uint> Sum(Vector256<byte> colors)
        {
            Vector256<short> sums = Avx2.MultiplyAddAdjacent(colors, Vector256.Create(0x00010101).AsSByte());
            return Avx2.MultiplyAddAdjacent(sums, Vector256<short>.One).AsUInt32();
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector256<uint> EveryOther(uint* from) =>
            Avx2.Permute4x64(Avx.Shuffle(Vector256.Load((float*)from), Vector256.Load((float*)from + AtOnce), 0b10_00_10_00).AsUInt64(), 0b11_01_10_00).AsUInt32();

        /// <summary>Puts the columns that are seen and those between into one row.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        void Put(Vector256<uint> seen, Vector256<uint> between, uint* into)
        {
            (Vector256<uint> first, Vector256<uint> second) = Joined(seen, between);
            first.Store(into);
            second.Store(into + AtOnce);
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        (Vector256<uint> First, Vector256<uint> Second) Joined(Vector256<uint> seen, Vector256<uint> between)
        {
            Vector256<uint> even = odd == 0 ? seen : between, uneven = odd == 0 ? between : seen;
            Vector256<uint> low = Avx2.UnpackLow(even, uneven), high = Avx2.UnpackHigh(even, uneven);
            return (Avx2.Permute2x128(low, high, 0x20), Avx2.Permute2x128(low, high, 0x31));
        }

        /// <summary>What a row that was drawn tells, for each pixel of the picture.</summary>
        sealed class SeenRow
        {
            public int Number;
            public uint* Found, Least, Most, Brighter, Darker;
            public int* Ways, Nearest;
            public float* Depths;
        }
    }
}
