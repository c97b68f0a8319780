#include "engine/base/Base.h"

namespace engine {

ENUM(Fruit, Unknown = -1, Apple, Pear, Plum = 7)

namespace {

struct Listener : Living {
  int Calls = 0, Last = 0;
  std::function<void()> Act;
  void OnValue(int value) {
    ++Calls;
    Last = value;
    if (Act) Act();
  }
  void OnAnything() { ++Calls; }
};

TEST(Handle, ReadsNullOnceItsTargetIsGoneAndThrowsWithTheTypesName) {
  auto target = std::make_unique<Listener>();
  Handle<Listener> handle = target.get(), empty;
  EXPECT_TRUE(handle);
  handle->OnAnything();
  target.reset();
  EXPECT_FALSE(handle);
  EXPECT_EQ(handle, nullptr);
  for (auto* each : {&handle, &empty}) {
    try {
      (*each)->OnAnything();
      FAIL();
    } catch (const DeadHandleException& exception) {
      EXPECT_THAT(exception.Message(), testing::StartsWith("Listener "));
    }
  }
}

TEST(Callback, IsEqualByObjectAndFunctionAndSkipsTheGone) {
  auto one = std::make_unique<Listener>();
  Listener other;
  Callback<int> callback{one.get(), &Listener::OnValue};
  EXPECT_EQ(callback, (Callback<int>{one.get(), &Listener::OnValue}));
  EXPECT_NE(callback, (Callback<int>{&other, &Listener::OnValue}));
  EXPECT_NE(callback, (Callback<int>{one.get(), &Listener::OnAnything}));
  EXPECT_LE(sizeof(callback), 40u);
  callback(5);
  EXPECT_EQ(one->Last, 5);
  one.reset();
  callback(6);
  EXPECT_FALSE(callback.Lives());
}

TEST(Signal, ListenersMayChangeWhileItFires) {
  Signal<int> signal;
  Listener first, second, third;
  signal.Add({&first, &Listener::OnValue});
  signal.Add({&second, &Listener::OnValue});
  first.Act = [&] {
    signal.Remove({&second, &Listener::OnValue});
    signal.Add({&third, &Listener::OnValue});
  };
  signal.Fire(1);
  EXPECT_EQ(first.Calls, 1);
  EXPECT_EQ(second.Calls, 0);
  EXPECT_EQ(third.Calls, 1);
}

TEST(Signal, ANewListenerIsNotTakenForAGoneOneAtItsAddress) {
  Signal<int> signal;
  std::optional<Listener> listener;
  for (int i = 0; i < 2; ++i) {
    listener.emplace();
    signal.Add({&*listener, &Listener::OnValue});
  }
  signal.Fire(1);
  EXPECT_EQ(listener->Calls, 1);
}

TEST(Exception, KeepsItsTypeAsAValue) {
  class Special : public ExceptionOf<Special> {
   public:
    using ExceptionOf::ExceptionOf;
  };
  ExceptionPtr kept;
  try {
    throw Special("broken");
  } catch (...) {
    kept = Capture();
  }
  EXPECT_EQ(kept->TypeName(), "Special");
  EXPECT_THROW(kept->Raise(), Special);
  try {
    std::vector<int>().at(3);
  } catch (...) {
    EXPECT_EQ(Capture()->TypeName(), "out_of_range");
  }
}

TEST(Numbers, AreReadLeniently) {
  struct Case {
    const char* Text;
    std::optional<int> Whole;
    std::optional<float> Real;
  };
  for (const Case& each : std::initializer_list<Case>{{" 12 ", 12, 12},
                                                      {"1,000", 1000, 1000},
                                                      {"(5)", -5, -5},
                                                      {"5-", -5, -5},
                                                      {"5.0", 5, 5},
                                                      {"5.5", {}, 5.5f},
                                                      {"1e3", 1000, 1000},
                                                      {"1.5E+2", 150, 150},
                                                      {"120e-1", 12, 12},
                                                      {"2147483648", {}, 2147483648.f},
                                                      {"-2147483648", INT32_MIN, -2147483648.f},
                                                      {".5", {}, .5f},
                                                      {"1e99", {}, {}},
                                                      {"", {}, {}},
                                                      {"--5", {}, {}},
                                                      {",5", {}, {}},
                                                      {"5 kg", {}, {}}}) {
    int whole = 77;
    float real = 77;
    EXPECT_EQ(Parse(each.Text, whole), each.Whole.has_value()) << each.Text;
    EXPECT_EQ(whole, each.Whole.value_or(77)) << each.Text;
    EXPECT_EQ(Parse(each.Text, real), each.Real.has_value()) << each.Text;
    EXPECT_EQ(real, each.Real.value_or(77)) << each.Text;
  }
  EXPECT_EQ(Print(0.1f), "0.1");
  EXPECT_EQ(Print(12345678.f), "1.234568E+07");
  EXPECT_EQ(Print(0.00001f), "1E-05");
}

TEST(Enum, HasOneTable) {
  Fruit fruit = Fruit::Apple;
  EXPECT_TRUE(Parse("pLum", fruit));
  EXPECT_EQ(fruit, Fruit::Plum);
  EXPECT_FALSE(Parse("stone", fruit));
  EXPECT_FALSE(Parse("pear,", fruit));
  EXPECT_TRUE(Parse("pear, Plum", fruit));
  EXPECT_EQ(fruit, static_cast<Fruit>(1 | 7));
  EXPECT_FALSE(Parse("2147483648", fruit));
  EXPECT_TRUE(Parse("+3", fruit));
  EXPECT_EQ(Print(fruit), "3");
  EXPECT_EQ(Print(Fruit::Unknown), "Unknown");
  EXPECT_EQ(EnumOf<Fruit>().Name, "Fruit");
}

TEST(Format, KeepsWhatItCannotFill) {
  EXPECT_EQ(Format("{0} of {1}: {2} {{x}} {", "one", 2), "one of 2: {2} {x} {");
  EXPECT_EQ(Format("{0} {1}", true, Fruit::Pear), "True Pear");
}

TEST(DateTime, RoundsUnixSecondsDown) {
  EXPECT_EQ(DateTime{}.UnixSeconds(), -62135596800);
  EXPECT_EQ(DateTime::FromUnixSeconds(-62135596800), DateTime{});
  DateTime time;
  ASSERT_TRUE(Parse("2021-05-03 07-45", time));
  EXPECT_EQ(time, DateTime::Of(2021, 5, 3, 7, 45));
  EXPECT_FALSE(Parse("2021-05-03 07:45", time));
  EXPECT_FALSE(Parse("2021-02-30", time));
  EXPECT_EQ(Print(time), "2021-05-03 07:45:00");
}

TEST(Text, MendsBadBytesAndCountsPairs) {
  EXPECT_EQ(ToUtf16("a\u00e9\U0001F33D").size(), 4u);
  EXPECT_EQ(ToUtf8(ToUtf16("a\u00e9\U0001F33D")), "a\u00e9\U0001F33D");
  EXPECT_EQ(RepairUtf8("a\xff\xc3"), "a\uFFFD\uFFFD");
}

struct Crop {
  int Price = 3;
  std::string Name;
  void Describe(Fields& f) { FIELDS(f, Price, Name) }
};
struct Farm {
  std::vector<Crop> Crops;
  OrderedMap<std::string, float> Rates;
  std::set<int> Days;
  std::shared_ptr<const Crop> Best;
  Handle<Listener> Owner;
  void Describe(Fields& f) { FIELDS(f, Crops, Rates, Days, Best, Owner) }
};

// Writes everything as nested text, and counts.
struct Teller : Fields {
  std::string Text;
  bool Reading() const override { return false; }
  void Tell(void* value, const ValueType& type) {
    switch (type.Shape) {
      case ValueShape::Plain:
      case ValueShape::Enum: Text += type.Print(value); break;
      case ValueShape::Record: type.Describe(value, *this); break;
      case ValueShape::Reference:
      case ValueShape::SharedAsset: Text += type.Pointee(value) ? "set" : "unset"; break;
      default:
        type.Each(value, [&](const void* key, void* item) {
          Text += "(" + (key ? type.Key().Print(key) + "=" : "");
          Tell(item, type.Item());
          Text += ")";
        });
    }
  }
  void Field(std::string_view name, void* value, const ValueType& type, const FieldOptions&) override {
    Text += std::string(name) + ":";
    Tell(value, type);
    Text += ";";
  }
};

TEST(Fields, WalkEveryShape) {
  Farm farm;
  *static_cast<Crop*>(ValueTypeOf<std::vector<Crop>>().Add(&farm.Crops, nullptr)) = {5, "corn"};
  std::string key = "a";
  *static_cast<float*>(ValueTypeOf<OrderedMap<std::string, float>>().Add(&farm.Rates, &key)) = 0.5f;
  farm.Days = {2, 1};
  static_cast<Crop*>(ValueTypeOf<std::shared_ptr<const Crop>>().Add(&farm.Best, nullptr))->Name = "best";
  Teller teller;
  farm.Describe(teller);
  EXPECT_EQ(teller.Text, "Crops:(Price:5;Name:corn;);Rates:(a=0.5);Days:(1)(2);Best:(Price:3;Name:best;);Owner:unset;");
  Listener owner;
  Living stranger;
  EXPECT_TRUE(ValueTypeOf<Handle<Listener>>().Bind(&farm.Owner, &owner));
  EXPECT_TRUE(farm.Owner);
  EXPECT_FALSE(ValueTypeOf<Handle<Listener>>().Bind(&farm.Owner, &stranger));
  EXPECT_FALSE(farm.Owner);
}

TEST(OrderedMap, KeepsTheOrderOfInsertion) {
  OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}, {"c", 3}};
  map["b"] = 5;
  EXPECT_TRUE(map.Remove("a"));
  map["a"] = 6;
  EXPECT_EQ(map, (OrderedMap<std::string, int>{{"b", 5}, {"c", 3}, {"a", 6}}));
}

TEST(Matrix, UndoesItself) {
  Matrix place = Matrix::Place({10, -4}, {0, 180, 30}, {2, 3});
  Vector2 there = place.Apply({1, 2}), back = place.Inverse().Apply(there);
  EXPECT_NEAR(back.X, 1, 1e-5);
  EXPECT_NEAR(back.Y, 2, 1e-5);
}

}  // namespace
}  // namespace engine
