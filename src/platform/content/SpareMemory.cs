using System.Buffers.Text;
using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>What libraries have freed, which on Linux stays with the program until somebody asks.</summary>
public static partial class SpareMemory
{
    // As the C library numbers them.
    const int TrimThreshold = -1, MapThreshold = -3, MostArenas = -8;

    // As the system numbers it.
    const int DisableHugePages = 41, ExceptAdvised = 2, UseHugePages = 14, ForgetAll = 4, GetAll = 23;

    const int LargestShared = 1 << 25;

    /// <summary>A place is being read. Later on, what is given back is needed again by the next picture.</summary>
    internal static bool IsSeparate { get; private set; }

    static readonly AutoResetEvent due = new(false);
    static long allocated, built;

    /// <summary>The last frame was too long to collect what is new, so the next one had better be short.</summary>
    internal static bool IsDueNext { get; private set; }
    static Thread? collector;

    // Kilobytes of each piece of code that came back after it had been forgotten, by where it begins. 0 where nobody has looked yet.
    static readonly ConcurrentDictionary<nint, int> needed = [];

    // Libraries that nobody can unload any more, by where a piece of them begins.
    static readonly ConcurrentDictionary<nint, bool> staying = [];

    /// <summary>
    /// What one thread has freed is there for all others, which saves 25 MB. Call it before there are others; hardly any of them asks for
    /// memory while one plays.
    /// </summary>
    public static void ShareBetweenThreads() => IfThere(static () => SetOption(MostArenas, 1));

    /// <summary>
    /// While a place is read, pictures and other large pieces get memory of their own, which the system has back once they are freed.
    /// Otherwise the library soon stops doing that: what was needed for a moment then stays, a hundred megabytes and more.
    /// </summary>
    public static void Separate()
    {
        IsSeparate = true;
        Set(large: 1 << 20, spareForNext: 1 << 23);
    }

    /// <summary>
    /// In play, what is freed stays for whoever asks next. A driver without a card asks for megabytes in each frame, and new ones from
    /// the system would take it twice as long.
    /// </summary>
    public static void Share()
    {
        IsSeparate = false;
        // What opening a screen frees at once is more than the largest piece, and the next picture would wait for new pages.
        Set(LargestShared, 2 * LargestShared);
    }

    /// <summary>What reading a place leaves behind can be half as much as the place.</summary>
    public static void ClearUp()
    {
        CollectGarbage();
        GiveBack();
    }

    internal static void CollectGarbage()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers(); // with them goes what lies on the graphics card
    }

    /// <summary>The game goes on meanwhile, and holes stay where something was.</summary>
    public static Task CollectGarbageBeside() => Task.Run(static () =>
    {
        const int Patience = 2000, Pause = 5; // milliseconds
        long before = LastWholeCollection();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        for (int waited = 0; LastWholeCollection() == before && waited < Patience; waited += Pause) Thread.Sleep(Pause);
        GC.WaitForPendingFinalizers();
    });

    /// <summary>
    /// What former places have left free between things that stay. Everything stands still meanwhile, so it waits until there is much, as on
    /// the way home from the town; never to do it would take 12 MB more for each round over all places.
    /// </summary>
    public static void CloseHoles()
    {
        const long Many = 64_000_000;
        if (GC.GetGCMemoryInfo(GCKind.Background).FragmentedBytes > Many) GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: true, compacting: true);
    }

    /// <summary>
    /// While something is read, most of what is new stays, and moving it takes as long as there is much of it. Little at a time is as much
    /// work, but no picture waits for it. Call it after each frame; a long one leaves it to the next, as far as that can wait.
    /// </summary>
    internal static void CollectNew(bool isReading, bool isLate)
    {
        if (IsDue(isReading, isLate)) CollectNew();
    }

    /// <summary>The same in play, just before the game waits for its picture: what is done by then has held up nobody.</summary>
    internal static void CollectNewMeanwhile()
    {
        if (!IsDue(isReading: false)) return;
        if (collector == null) (collector = new Thread(CollectWhenDue) { IsBackground = true }).Start();
        due.Set();
    }

    /// <summary>What is left of the last steps goes while a loading screen still covers the place, and not when the player looks round.</summary>
    public static Task CollectNewBeside()
    {
        built = 0;
        return Task.Run(CollectNew);
    }

    static void CollectWhenDue()
    {
        while (due.WaitOne()) CollectNew();
    }

    static bool IsDue(bool isReading, bool isLate = false)
    {
        // In play, frames that make less have built nothing, and leave only garbage.
        const long Bytes = 4_000_000, BytesWhenLate = 12_000_000, BytesInPlay = 1_500_000, Built = 200_000;
        long now = GC.GetTotalAllocatedBytes(), made = now - allocated;
        allocated = now;
        isReading |= IsSeparate; // the first place, too, which is read while a new player finds a name
        if (isReading || made > Built) built += made;
        // Only once: where all frames are long, loading would hardly go on.
        bool canWait = isLate && !IsDueNext;
        IsDueNext = isReading && canWait && built >= Bytes;
        if (built < (isReading ? canWait ? BytesWhenLate : Bytes : BytesInPlay)) return false;
        (built, IsDueNext) = (0, false);
        return true;
    }

    static void CollectNew() => GC.Collect(1, GCCollectionMode.Forced, blocking: true, compacting: false);

    static long LastWholeCollection() => Math.Max(GC.GetGCMemoryInfo(GCKind.Background).Index, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);

    public static void GiveBack()
    {
        // Large pages make the start quicker, but then the system goes on to fill up what is hardly used.
        IfThere(static () =>
        {
            // Older systems know no exceptions.
            if (Control(DisableHugePages, 1, ExceptAdvised, 0, 0) != 0) _ = Control(DisableHugePages, 1, 0, 0, 0);
        });
        Clean();
    }

    /// <summary>
    /// What is asked for next lies on pages that nobody has written to, and takes only as many as are filled. That helps who asks for
    /// many pieces and fills a corner of each.
    /// </summary>
    public static void Clean() => IfThere(static () => Trim(0));

    /// <summary>
    /// Code and tables of libraries that hardly anything needs in play, such as the one that makes shaders, 50 MB. What is needed comes back
    /// from the system, which still has the file. What a library has changed about itself is in no file, and stays.
    /// </summary>
    /// <param name="whilePlaying">Little by little, and only what has grown: most of the rest is needed again by the next picture, which would wait for all of that.</param>
    public static void ForgetCode(bool whilePlaying = false)
    {
        if (!whilePlaying) needed.Clear();
        const string map = "/proc/self/smaps";
        if (!File.Exists(map)) return;
        using var file = new FileStream(map, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0);
        // These are some 40,000 lines, and as strings they would be so much garbage that it is collected while one plays.
        byte[] buffer = new byte[1 << 14];
        (nint From, nint To, int Held) code = default;
        for (int held = 0, read; (read = file.Read(buffer, held, buffer.Length - held)) > 0;)
        {
            ReadOnlySpan<byte> rest = buffer.AsSpan(0, held + read);
            for (int end; (end = rest.IndexOf((byte)'\n')) >= 0; rest = rest[(end + 1)..]) Notice(rest[..end], ref code, whilePlaying);
            rest.CopyTo(buffer);
            held = rest.Length;
        }
    }

    /// <summary>Some lines for each piece: where it lies and what it is, what of it is there, whether it has been changed, and a last one.</summary>
    static void Notice(ReadOnlySpan<byte> line, ref (nint From, nint To, int Held) code, bool whilePlaying)
    {
        // In kilobytes. To forget a piece stops all threads for a moment, and nearly everything lies in a few large ones.
        const int Worthwhile = 256;
        if (line.StartsWith("Rss:"u8))
        {
            code.Held = NumberIn(line);
            if (code.Held < Worthwhile) code = default;
        }
        else if (line.StartsWith("Anonymous:"u8) || line.StartsWith("Swap:"u8))
        {
            if (NumberIn(line) > 0) code = default;
        }
        else if (line.StartsWith("VmFlags:"u8))
        {
            if (code.From == 0) return;
            if (whilePlaying) ForgetSlowly(code.From, code.To, code.Held);
            else Forget(code.From, code.To - code.From);
        }
        else if (Utf8Parser.TryParse(line, out long from, out int length, 'x') && line[length..] is [(byte)'-', .. var more] && Utf8Parser.TryParse(more, out long to, out length, 'x'))
            code = more[length..].StartsWith(" r-"u8) && IsLibrary(more) && Stays((nint)from, more) ? ((nint)from, (nint)to, 0) : default;
    }

    /// <summary>
    /// Whoever loaded a library may leave it, as a window does with its driver when it closes. The stack of a new thread would then lie
    /// there, and be forgotten in place of the code: so it is kept until the program ends.
    /// </summary>
    static bool Stays(nint from, ReadOnlySpan<byte> piece)
    {
        const int Lazily = 1, OnlyIfThere = 4, ForEver = 0x1000; // as the system numbers them
        if (piece.EndsWith(".dll"u8)) return true;
        if (staying.TryGetValue(from, out bool stays)) return stays;
        string path = System.Text.Encoding.UTF8.GetString(piece[(piece.IndexOf(" /"u8) + 1)..]);
        IfThere(() => stays = Open(path, Lazily | OnlyIfThere | ForEver) != 0);
        return staying[from] = stays;
    }

    /// <summary>A file that is read may be closed any moment, and something else lie there, which would be lost.</summary>
    static bool IsLibrary(ReadOnlySpan<byte> piece) =>
        piece.IndexOf(" /"u8) is >= 0 and var name && (piece.EndsWith(".dll"u8) || piece[name..].IndexOf(".so"u8) >= 0 && !piece.EndsWith("(deleted)"u8));

    static void ForgetSlowly(nint from, nint to, int held)
    {
        const int AtOnce = 1 << 18, Pause = 16; // bytes and milliseconds
        const int Grown = 2048; // kilobytes
        if (needed.TryGetValue(from, out int before) && before == 0)
        {
            // What has come back since the last time is what each picture needs.
            needed[from] = held;
            return;
        }
        if (before > 0 && held < before + Grown) return;
        needed[from] = 0;
        for (; from < to; from += AtOnce)
        {
            Forget(from, Math.Min(AtOnce, to - from));
            Thread.Sleep(Pause);
        }
    }

    static int NumberIn(ReadOnlySpan<byte> line) => Utf8Parser.TryParse(line[(line.IndexOf((byte)':') + 1)..].TrimStart((byte)' '), out int number, out _) ? number : 0;

    /// <summary>
    /// For a driver without a card, which is about to ask for so much and blanks it at once. The system gives new memory page by page, as
    /// they are touched, unless somebody asks for all of them before: that takes half the time.
    /// </summary>
    internal static ReadyMemory GetReady(long size)
    {
        const int LeastSize = 1 << 18, Page = 1 << 12;
        if (size is < LeastSize or >= LargestShared) return default;
        ReadyMemory shared = ShareForNow();
        IfThere(() => Touch((nint)size));
        return shared;

        static unsafe void Touch(nint size)
        {
            void* piece = NativeMemory.Alloc((nuint)(size + size / 16)); // drivers round up
            nint first = (nint)piece + Page - 1 & -Page;
            _ = Advise(first, (nint)piece + size - first & -Page, GetAll);
            NativeMemory.Free(piece);
        }
    }

    /// <summary>What is freed until this is disposed is what the next one gets, also while a place is read.</summary>
    internal static ReadyMemory ShareForNow()
    {
        bool wasSeparate = IsSeparate;
        if (wasSeparate) Share();
        return new ReadyMemory(wasSeparate);
    }

    /// <summary>Until this is disposed, the driver must have asked.</summary>
    internal readonly record struct ReadyMemory(bool WasSeparate) : IDisposable
    {
        public void Dispose()
        {
            if (WasSeparate) Separate();
        }
    }

    /// <summary>Room for what is soon filled and soon forgotten. 0 where the system has no such thing.</summary>
    internal static nint Reserve(long size)
    {
        const int ReadAndWrite = 3, Private = 0x2, Anonymous = 0x20, WhenNeeded = 0x4000;
        nint start = 0;
        IfThere(() =>
        {
            start = Map(0, (nint)size, ReadAndWrite, Private | Anonymous | WhenNeeded, -1, 0);
            if (start == -1) start = 0;
            else _ = Advise(start, (nint)size, UseHugePages);
        });
        return start;
    }

    internal static void Forget(nint start, long size) => IfThere(() => Advise(start, (nint)size, ForgetAll));

    static void Set(int large, int spareForNext)
    {
        IfThere(() => SetOption(MapThreshold, large));
        IfThere(() => SetOption(TrimThreshold, spareForNext));
    }

    /// <summary>Not every Linux has this library.</summary>
    static void IfThere(Action call)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            call();
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint kept);

    [LibraryImport("libc", EntryPoint = "mmap")]
    private static partial nint Map(nint wish, nint size, int use, int kind, int file, nint offset);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nint start, nint size, int what);

    [LibraryImport("libc", EntryPoint = "prctl")]
    private static partial int Control(int what, nuint value, nuint none, nuint noneEither, nuint norThis);

    [LibraryImport("libdl.so.2", EntryPoint = "dlopen", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint Open(string path, int how);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int what, int value);
}
